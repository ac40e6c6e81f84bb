using Engine.Rendering;

namespace Engine.Desktop;

public sealed unsafe partial class GlRenderDevice
{
    private readonly FirstDraws _firstDraws = new();

    /// <summary>
    /// Draws one instance of each new object into a single pixel, so that its programs, mesh and textures are ready before the view is
    /// visible.
    /// </summary>
    private void Prepare(RenderView view)
    {
        Select(view);
        if (view.HasShadows)
        {
            _shadowMap.BindForDrawing(ShadowSize);
            Prepare(view.ShadowCasters.Batches, isShadowMap: true);
        }

        _shadowMap.BindTexture(GlProgram.ShadowMapUnit);
        _target.BindForDrawing();
        Prepare(view.Draws.Batches, isShadowMap: false);
    }

    private void Prepare(ReadOnlySpan<DrawBatch> batches, bool isShadowMap)
    {
        _state.Forget();
        _gl.Viewport(0, 0, 1, 1);
        foreach (ref readonly var batch in batches)
        {
            for (var pass = 0; pass < batch.Material.Shader.Passes.Count; pass++)
            {
                if (batch.Material.Shader.Passes[pass].IsShadowCaster == isShadowMap && _firstDraws.Take(batch, pass))
                    DrawPass(batch with { InstanceCount = 1 }, pass, isShadowMap);
            }
        }
    }
}
