/*
 * Turns the keywords enabled in a material or in the globals into a bit mask and looks up the
 * program under the pass index and that mask. Only a missing entry is compiled, and it then stays
 * in the dictionary.
 */
using Engine.Rendering;
using Silk.NET.OpenGL;

namespace Engine.Desktop;

/// <summary>The compiled programs of a shader, one for each pass and combination of keywords, compiled at their first use.</summary>
internal sealed class GlShader(GL gl, Shader shader, Shader common)
{
    private readonly Dictionary<(int Pass, ulong Keywords), GlProgram> _programs = [];

    public GlProgram Get(int pass, Material material, GlobalShaderValues globals)
    {
        ulong bits = 0;
        for (var i = 0; i < shader.Keywords.Count; i++)
        {
            // Bit i stands for keyword i: with the first and third of three enabled, bits is 1 + 4
            // = 5.
            if (material.IsKeywordEnabled(shader.Keywords[i]) || globals.IsKeywordEnabled(shader.Keywords[i]))
                bits |= 1UL << i;
        }

        return _programs.TryGetValue((pass, bits), out var program) ? program : Compile(pass, bits);
    }

    private GlProgram Compile(int pass, ulong bits)
    {
        using var measured = Runtime.Current.Profiler.Measure("Compile", shader.Name);
        // Turns the mask back into keywords: 5 selects those at 0 and 2.
        var keywords = shader.Keywords.Where((_, i) => (bits & 1UL << i) != 0);
        return _programs[(pass, bits)] = new GlProgram(gl, shader, shader.Passes[pass], common, keywords);
    }
}
