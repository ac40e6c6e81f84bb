using Engine.Rendering;
using Silk.NET.OpenGL;

namespace Engine.Desktop;

/// <summary>Holds the device's copies of meshes, textures and shaders, and frees those that are no longer needed.</summary>
internal sealed class GlResources(GL gl)
{
    private const int ChecksPerFrame = 128;

    private readonly List<(WeakReference<GraphicsResource> Original, IDisposable Copy)> _copies = [];
    private readonly Texture2D _white = Texture2D.FromColor(new Color32(255, 255, 255));
    private readonly Texture2D _clear = Texture2D.FromColor(new Color32(0, 0, 0, 0));
    private int _next;

    /// <summary>The render texture to which a camera has started to draw last.</summary>
    private RenderTexture? _latest;

    /// <summary>The number of samples per pixel of the screen in this frame.</summary>
    public int ScreenSamples { get; set; } = 1;

    public void BindMesh(Mesh mesh)
    {
        if (mesh.DeviceCopy is not GlMesh copy)
            mesh.DeviceCopy = copy = Keep(mesh, new GlMesh(gl, mesh.BoneWeights.Length > 0));

        copy.Bind(mesh);
    }

    /// <summary>Binds a texture; without one, a white or a transparent pixel.</summary>
    public void BindTexture(int unit, Texture? texture, bool whiteIfMissing)
    {
        switch (texture.Exists() ? texture : whiteIfMissing ? _white : _clear)
        {
            case Texture2D pixels:
                CopyOf(pixels).Bind(unit, pixels);
                break;
            case RenderTexture target:
                TargetOf(target).BindTexture(unit, target);
                break;
        }
    }

    /// <inheritdoc cref="IRenderDevice.Prepare"/>
    public bool Prepare(Texture2D texture, int mostBytes) => CopyOf(texture).Prepare(texture, mostBytes);

    public GlTarget TargetOf(RenderTexture texture)
    {
        if (texture.DeviceCopy is not GlTarget copy)
        {
            texture.DeviceCopy = copy = Keep(texture, new GlTarget(gl));
            _latest = texture;
        }

        copy.Prepare(texture.Width, texture.Height, texture.AntiAliasing > 0 ? texture.AntiAliasing : ScreenSamples, texture.DepthBits > 0);
        return copy;
    }

    public GlProgram ProgramOf(Material material, int pass, GlobalShaderValues globals)
    {
        var shader = material.Shader;
        if (shader.DeviceCopy is not GlShader copy)
            shader.DeviceCopy = copy = new GlShader(gl, shader, Shader.Find("Common"));

        return copy.Get(pass, material, globals);
    }

    /// <summary>
    /// Frees the buffers that were needed to draw the last picture before another one allocates as much: a screen may draw dozens at once.
    /// </summary>
    public void FinishLatest()
    {
        if (_latest is not { IsFinished: true, DeviceCopy: GlTarget copy })
            return;

        copy.Finish();
        _latest = null;
    }

    /// <summary>Checks a few copies in each frame, so that the work is spread evenly.</summary>
    public void FreeSome()
    {
        for (var i = 0; i < ChecksPerFrame && _copies.Count > 0; i++)
        {
            _next = (_next + 1) % _copies.Count;
            var (original, copy) = _copies[_next];
            if (original.TryGetTarget(out var resource) && resource.Exists())
            {
                if (resource is RenderTexture { IsFinished: true })
                    ((GlTarget)copy).Finish();

                continue;
            }

            copy.Dispose();
            _copies[_next] = _copies[^1];
            _copies.RemoveAt(_copies.Count - 1);
        }
    }

    private GlTexture CopyOf(Texture2D texture)
    {
        if (texture.DeviceCopy is not GlTexture copy)
            texture.DeviceCopy = copy = Keep(texture, new GlTexture(gl));

        return copy;
    }

    private T Keep<T>(GraphicsResource original, T copy) where T : IDisposable
    {
        _copies.Add((new WeakReference<GraphicsResource>(original), copy));
        return copy;
    }
}
