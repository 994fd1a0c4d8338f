// Where things stand: the same for all shaders.
uniform mat4 camera;
uniform vec4 offset;  // moves the picture, in units of the scene

layout(location = 0) in vec3 vertex;
layout(location = 1) in vec2 vertexPlace;
layout(location = 2) in vec4 vertexColour;

out vec2 place;
out vec4 vertexTint;

void main() {
    gl_Position = camera * vec4(vertex + offset.xyz, 1.0);
    place = vertexPlace;
    vertexTint = vertexColour;
}
