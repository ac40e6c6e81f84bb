/*
 * Builds one linked OpenGL program from the common text, the shader's own text and a set of
 * keyword defines, and lists the uniforms that the drawing code has to fill. The constructor does
 * the work in a fixed order: compile, link, connect the View block to binding 0, make the program
 * current, then read the uniforms. Sampler units are handed out once at that point, so later draws
 * only bind textures to those units. Applied belongs to the drawing code, which stores there what
 * it sent last.
 */
using Engine.Rendering;
using Silk.NET.OpenGL;

namespace Engine.Desktop;

/// <summary>One pass of a shader, compiled for one combination of keywords.</summary>
internal sealed class GlProgram
{
    public const int ShadowMapUnit = 0;
    public const int InstancesUnit = 1;
    public const int BonesUnit = 2;
    private const int FirstFreeUnit = 3;

    /// <summary>A texture unit that no shader reads, so that textures can be created while others are bound.</summary>
    public const int SpareUnit = 15;

    private readonly GL _gl;
    private readonly uint _program;

    public GlProgram(GL gl, Shader shader, ShaderPass pass, Shader common, IEnumerable<string> keywords)
    {
        _gl = gl;
        _program = gl.CreateProgram();
        // Each keyword becomes its own line, and empty ones are dropped: the keyword FOG with an
        // empty pass define gives just "#define FOG". The defines precede the common text so that
        // its conditionals see them too.
        var defines = string.Concat(keywords.Append(pass.Define).Where(static word => word.Length > 0).Select(static word => $"#define {word}\n"));
        var vertex = Compile(ShaderType.VertexShader, defines + common.VertexText + "\n" + shader.VertexText, shader.Name);
        var fragment = Compile(ShaderType.FragmentShader, defines + common.FragmentText + "\n" + shader.FragmentText, shader.Name);
        gl.AttachShader(_program, vertex);
        gl.AttachShader(_program, fragment);
        gl.LinkProgram(_program);
        gl.GetProgram(_program, ProgramPropertyARB.LinkStatus, out var linked);
        if (linked == 0)
            throw new InvalidOperationException($"Shader {shader.Name}, pass {pass.Name}: {gl.GetProgramInfoLog(_program)}");

        foreach (var part in (ReadOnlySpan<uint>)[vertex, fragment])
        {
            // As long as a compiled part is attached, the driver keeps its source and all intermediate data in memory.
            gl.DetachShader(_program, part);
            gl.DeleteShader(part);
        }

        gl.UniformBlockBinding(_program, gl.GetUniformBlockIndex(_program, "View"), 0);
        // Uniform1 writes to the program in use, so this must come before ReadUniforms. The spread
        // on the next line runs that iterator to its end while this program is still current.
        gl.UseProgram(_program);
        Uniforms = [.. ReadUniforms(shader)];
        FirstInstance = gl.GetUniformLocation(_program, "_FirstInstance");
    }

    /// <summary>The values that come from materials, renderers and global settings.</summary>
    public GlUniform[] Uniforms { get; }

    public int FirstInstance { get; }

    /// <summary>The origin of the present uniform values, by which unchanged ones are skipped.</summary>
    public (Material? Material, int MaterialVersion, MaterialPropertyBlock? Block, int BlockVersion, int GlobalVersion) Applied { get; set; }

    public void Use() => _gl.UseProgram(_program);

    private IEnumerable<GlUniform> ReadUniforms(Shader shader)
    {
        _gl.GetProgram(_program, ProgramPropertyARB.ActiveUniforms, out var count);
        var unit = FirstFreeUnit;
        for (var i = 0u; i < count; i++)
        {
            var name = _gl.GetActiveUniform(_program, i, out _, out UniformType type);
            var location = _gl.GetUniformLocation(_program, name);
            // Members of a uniform block have no location and report -1; they are filled through
            // the block's buffer. _FirstInstance changes with each draw and is set apart from the
            // list.
            if (location < 0 || name == "_FirstInstance")
                continue;

            var fixedUnit = name switch
            {
                "_ShadowMap" => ShadowMapUnit,
                "_Instances" => InstancesUnit,
                "_Bones" => BonesUnit,
                _ => -1,
            };
            if (fixedUnit >= 0)
            {
                _gl.Uniform1(location, fixedUnit);
                continue;
            }

            var id = ShaderProperty.ToId(name);
            var isTexture = type == UniformType.Sampler2D;
            // Free units are counted upwards from 3: two samplers besides the fixed ones get 3 and
            // 4. Uniforms of other types get unit -1, by which the drawing code tells values from
            // textures.
            if (isTexture)
                _gl.Uniform1(location, unit);

            yield return new GlUniform(id, location, type, isTexture ? unit++ : -1, shader.Defaults.GetValueOrDefault(id));
        }
    }

    private uint Compile(ShaderType type, string text, string name)
    {
        var shader = _gl.CreateShader(type);
        // GLSL requires the version line before everything else, even the defines, so it is added
        // here and must not appear in the shader texts.
        _gl.ShaderSource(shader, "#version 330 core\n" + text);
        _gl.CompileShader(shader);
        _gl.GetShader(shader, ShaderParameterName.CompileStatus, out var compiled);
        return compiled != 0 ? shader : throw new InvalidOperationException($"Shader {name}: {_gl.GetShaderInfoLog(shader)}");
    }
}
