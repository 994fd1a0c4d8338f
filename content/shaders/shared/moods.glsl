vec3 Grey(vec3 picture) {
    return vec3(dot(picture, vec3(0.299, 0.587, 0.114)));
}

vec3 Sepia(vec3 picture) {
    return Grey(picture) * vec3(1.0, 0.87, 0.68);
}
