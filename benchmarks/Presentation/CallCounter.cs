/*
 * Stands in for the graphics device and counts the draw calls and triangles that a frame would
 * need. Draw walks through the batches of each view, once for the visible picture and once for its
 * shadow map, and adds the totals of the frame to a sum and a maximum. Reset starts a new
 * measurement, and ToString reports the averages per frame.
 */
using Engine.Rendering;

namespace Benchmarks.Presentation;

/// <summary>Draws nothing, but counts the draw calls.</summary>
internal sealed class CallCounter : IRenderDevice
{
    private int _frames;
    /// <summary>
    /// The sum is a long because it grows over thousands of frames, while the maximum is that of a
    /// single frame.
    /// </summary>
    private (long Sum, int Most) _calls;
    private (long Sum, int Most) _triangles;

    public string Name => "Counter";
    public string Vendor => "";
    public string Version => "";

    public void Reset() => (_frames, _calls, _triangles) = (0, default, default);

    public void Draw(RenderFrame frame)
    {
        var (calls, triangles) = (0, 0);
        foreach (var view in frame.Views)
        {
            Count(view.Draws.Batches, isShadowMap: false, frame.System.Settings, ref calls, ref triangles);
            Count(view.ShadowCasters.Batches, isShadowMap: true, frame.System.Settings, ref calls, ref triangles);
        }

        _frames++;
        _calls = (_calls.Sum + calls, Math.Max(_calls.Most, calls));
        _triangles = (_triangles.Sum + triangles, Math.Max(_triangles.Most, triangles));
    }

    public byte[] ReadPixels(RenderTexture? source) => [];

    public void WarmUp(Material material)
    {
    }

    /// <summary>
    /// Needs at least one Draw since the last Reset, because the integer divisions by _frames throw
    /// on zero. Averages are rounded down.
    /// </summary>
    public override string ToString() =>
        $"{_calls.Sum / _frames} draw calls (at most {_calls.Most}), {_triangles.Sum / _frames} triangles (at most {_triangles.Most})";

    private static void Count(ReadOnlySpan<DrawBatch> batches, bool isShadowMap, RenderSettings settings, ref int calls, ref int triangles)
    {
        foreach (ref readonly var batch in batches)
        {
            var passes = batch.Material.Shader.Passes;
            for (var i = 0; i < passes.Count; i++)
            {
                var pass = passes[i];
                // Skips a pass that belongs to the other kind of map, is too detailed for the
                // settings or is turned off by the material. A pass that needs a color is also
                // skipped if its W is 0 or less; a value in the batch's own block takes precedence
                // over that of the material.
                if (pass.IsShadowCaster != isShadowMap || pass.Detail > settings.MaximumShaderDetail || !batch.Material.Draws(pass)
                    || (pass.NeededColor != 0 && (batch.Block.Exists() && batch.Block.TryGetVector(pass.NeededColor, out var color) ? color : batch.Material.GetVector(pass.NeededColor)).W <= 0))
                    continue;

                calls++;
                // All instances of a batch share one call but add their triangles: 36 indices and
                // 10 instances make one call and 120 triangles.
                triangles += batch.Mesh.SubMeshes[batch.SubMesh].IndexCount / 3 * batch.InstanceCount;
            }
        }
    }
}
