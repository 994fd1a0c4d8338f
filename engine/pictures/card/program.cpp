/*
 * Builds a GL program from the two stages of a shader, with keywords turned into defines, and
 * afterwards sends it only values that differ from those it last got. The constructor leaves the
 * program in use and fixes the texture units once. Use compares with the remembered camera and
 * numbers, which works only as long as nobody else sets these uniforms.
 */
#include "engine/pictures/card/program.h"

#include <epoxy/gl.h>

#include "engine/base/errors.h"
#include "engine/pictures/material.h"

namespace engine {
namespace {

// GLSL wants the version before all other code, so this goes in front of the source, which can't
// bring a version of its own. The bit 2 adds SECOND_TEXTURE.
std::string Header(unsigned keywords) {
    std::string header = "#version 330 core\n";
    if (keywords & static_cast<unsigned>(Keyword::Outline)) header += "#define OUTLINE\n";
    if (keywords & Program::withSecondTexture) header += "#define SECOND_TEXTURE\n";
    return header;
}

template <auto get, auto getLog>
void Test(unsigned object, GLenum what, const Shader& shader) {
    GLint done = 0;
    get(object, what, &done);
    if (done) return;
    std::string log(4096, '\0');
    GLsizei length = 0;
    getLog(object, static_cast<GLsizei>(log.size()), &length, log.data());
    log.resize(static_cast<std::size_t>(length));
    throw FormatError("shader " + shader.name + ": " + log);
}

}  // namespace

Program::Program(const Shader& shader, unsigned keywords) : name(glCreateProgram()) {
    try {
        for (const GLenum stage : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
            const std::string source =
                Header(keywords) +
                (stage == GL_VERTEX_SHADER ? shader.VertexSource() : shader.FragmentSource());
            const char* text = source.c_str();
            const GLuint part = glCreateShader(stage);
            glAttachShader(name, part);
            glDeleteShader(part);  // goes with the program
            glShaderSource(part, 1, &text, nullptr);
            glCompileShader(part);
            // The GL names of epoxy are macros over function pointers that are set at run time,
            // which can't be template arguments; lambdas without captures can.
            Test<[](auto... a) { glGetShaderiv(a...); }, [](auto... a) { glGetShaderInfoLog(a...); }>(
                part, GL_COMPILE_STATUS, shader);
        }
        glLinkProgram(name);
        Test<[](auto... a) { glGetProgramiv(a...); }, [](auto... a) { glGetProgramInfoLog(a...); }>(
            name, GL_LINK_STATUS, shader);
    } catch (...) {
        // A constructor that throws gets no destructor call, so the program is deleted here, and
        // its attached parts with it.
        glDeleteProgram(name);
        throw;
    }

    glUseProgram(name);
    for (std::size_t unit = 0; unit < textureValues.size(); ++unit) {
        const auto& info = materialValues[static_cast<std::size_t>(textureValues[unit])];
        glUniform1i(glGetUniformLocation(name, info.name.data()), static_cast<GLint>(unit));
    }
    cameraPlace = glGetUniformLocation(name, "camera");
    for (std::size_t i = 0; i < materialValues.size(); ++i)
        if (const GLint place = glGetUniformLocation(name, materialValues[i].name.data());
            place >= 0 && materialValues[i].kind != MaterialValueInfo::Kind::Texture)
            uniforms.push_back({static_cast<MaterialValue>(i), place});
    // GL starts uniforms at zero, so an all-zero matrix is what the program has until the first
    // Use.
    camera = {{}};
}

Program::~Program() { glDeleteProgram(name); }

void Program::Use(const Material::AllNumbers& newNumbers, const Matrix4& newCamera) {
    glUseProgram(name);
    if (camera != newCamera) {
        camera = newCamera;
        glUniformMatrix4fv(cameraPlace, 1, GL_FALSE, camera.m.data());
    }
    if (numbers == newNumbers) return;
    numbers = newNumbers;
    for (const Uniform& uniform : uniforms) {
        const float* first = &newNumbers[Material::Place(uniform.value)];
        const MaterialValueInfo& info = materialValues[static_cast<std::size_t>(uniform.value)];
        // The count is of array elements: 2 vectors take eight floats from the first on, 2 plain
        // numbers take two.
        if (info.kind == MaterialValueInfo::Kind::Vector)
            glUniform4fv(uniform.place, info.count, first);
        else
            glUniform1fv(uniform.place, info.count, first);
    }
}

}  // namespace engine
