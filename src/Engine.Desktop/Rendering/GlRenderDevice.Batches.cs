/*
 * Turns batches of instances into OpenGL draw calls. DrawPass is the common path for opaque,
 * transparent, shadow and single draws: it rejects passes that do not apply, fetches the program,
 * sets render state and uniforms, and then draws one submesh. Apply looks up each uniform in the
 * renderer's block, the material and the globals, and resends plain values only if their origin
 * has changed. The instance and bone buffers must already be bound to their units.
 */
using Engine.Rendering;
using Silk.NET.OpenGL;

namespace Engine.Desktop;

public sealed unsafe partial class GlRenderDevice
{
    /// <summary>
    /// Draws each pass for all batches before the next pass, because a pass that shows hidden objects must come after everything else is
    /// drawn.
    /// </summary>
    private void DrawOpaque(ReadOnlySpan<DrawBatch> batches)
    {
        // The largest pass count sets the number of rounds. With materials of one and three passes
        // there are three rounds, and the first material takes part only in round 0.
        var passes = 0;
        foreach (ref readonly var batch in batches)
            passes = Math.Max(passes, batch.Material.Shader.Passes.Count);

        for (var pass = 0; pass < passes; pass++)
        {
            foreach (ref readonly var batch in batches)
            {
                if (pass < batch.Material.Shader.Passes.Count)
                    DrawPass(batch, pass, isShadowMap: false);
            }
        }
    }

    private void DrawPass(in DrawBatch batch, int index, bool isShadowMap)
    {
        var material = batch.Material;
        var pass = material.Shader.Passes[index];
        // These checks come before ProgramOf, so a pass that is not drawn does not ask for a
        // program.
        if (pass.IsShadowCaster != isShadowMap || pass.Detail > _system.Settings.MaximumShaderDetail || !material.Draws(pass)
            || !HasNeededColor(pass, material, batch.Block))
            return;

        var program = _resources.ProgramOf(material, index, _system.Globals);
        _state.Apply(pass, material);
        program.Use();
        Apply(program, material, batch.Block);
        // OpenGL 3.3 has no draw call with a base instance, so the shader gets the offset into the
        // instance buffer as a uniform. It differs between batches of the same material and is
        // therefore sent even when Applied is current.
        _gl.Uniform1(program.FirstInstance, batch.FirstInstance);
        _resources.BindMesh(batch.Mesh);
        var part = batch.Mesh.SubMeshes[batch.SubMesh];
        // The last pointer is a byte offset into the bound index buffer, not an address:
        // FirstIndex 36 becomes 144, as each index takes four bytes.
        _gl.DrawElementsInstanced(
            PrimitiveType.Triangles, (uint)part.IndexCount, DrawElementsType.UnsignedInt, (void*)(part.FirstIndex * sizeof(int)), (uint)batch.InstanceCount);
    }

    /// <summary>
    /// A NeededColor of 0 means that the pass has no such condition. Otherwise the fourth
    /// component, the opacity, must be above zero; a value in the block hides the material's.
    /// </summary>
    private static bool HasNeededColor(ShaderPass pass, Material material, MaterialPropertyBlock? block) =>
        pass.NeededColor == 0
        || (block.Exists() && block.TryGetVector(pass.NeededColor, out var color) ? color : material.GetVector(pass.NeededColor)).W > 0;

    /// <summary>
    /// Sets a program's uniforms. Values of the renderer take precedence over those of the material, the global ones, and the shader's
    /// defaults.
    /// </summary>
    private void Apply(GlProgram program, Material material, MaterialPropertyBlock? block)
    {
        // The versions reveal changes inside the same objects, which comparing references alone
        // would miss. A program shared by two materials differs in the first item and gets its
        // values again.
        var state = (material, material.Version, block, block.Exists() ? block.Version : 0, _system.Globals.Version);
        var isCurrent = program.Applied == state;
        program.Applied = state;
        foreach (ref readonly var uniform in program.Uniforms.AsSpan())
        {
            // Textures are bound even if the state is current, because texture units are shared by
            // the programs and another draw may have put something else there.
            if (uniform.Unit >= 0)
                BindTexture(uniform, FindTexture(uniform.Id, material, block));
            else if (!isCurrent)
                SetValue(uniform, material, block);
        }
    }

    private void BindTexture(in GlUniform uniform, Texture? texture)
    {
        // A texture's default is stored as a vector too: X above 0.5 selects white as the
        // substitute, otherwise a transparent pixel is used.
        _resources.BindTexture(uniform.Unit, texture, whiteIfMissing: uniform.Default.X > 0.5f);
        // To read a render texture, its samples are resolved first, which changes the bound framebuffer.
        if (texture is RenderTexture)
            _target.BindForDrawing();
    }

    private Texture? FindTexture(int id, Material material, MaterialPropertyBlock? block) =>
        (block.Exists() && block.TryGetTexture(id, out var texture)) || material.TryGetTexture(id, out texture) || _system.Globals.TryGetTexture(id, out texture)
            ? texture
            : null;

    private void SetValue(in GlUniform uniform, Material material, MaterialPropertyBlock? block)
    {
        if (!((block.Exists() && block.TryGetVector(uniform.Id, out var value)) || material.TryGetVector(uniform.Id, out value)
            || _system.Globals.TryGetVector(uniform.Id, out value)))
            value = uniform.Default;

        // Values are kept as four floats and cut to the uniform's type here. Integers are
        // truncated, so 2.9 arrives as 2; types without a case of their own are sent as four
        // floats.
        switch (uniform.Type)
        {
            case UniformType.Float:
                _gl.Uniform1(uniform.Location, value.X);
                break;
            case UniformType.Int or UniformType.Bool:
                _gl.Uniform1(uniform.Location, (int)value.X);
                break;
            case UniformType.FloatVec2:
                _gl.Uniform2(uniform.Location, value.X, value.Y);
                break;
            case UniformType.FloatVec3:
                _gl.Uniform3(uniform.Location, value.X, value.Y, value.Z);
                break;
            default:
                _gl.Uniform4(uniform.Location, value);
                break;
        }
    }
}
