using System.Numerics;

namespace Engine.Rendering;

/// <summary>Collects what the cameras of a runtime see in each frame, and passes it to the device, if there is one.</summary>
public sealed class RenderSystem : IRuntimeService
{
    private static readonly Comparison<Camera> ByDepth = static (a, b) =>
        a.Depth != b.Depth ? a.Depth.CompareTo(b.Depth) : a.InstanceId.CompareTo(b.InstanceId);

    private readonly List<Renderer> _visible = [];
    private readonly List<Camera> _ordered = [];
    private readonly RenderFrame _frame;
    private readonly RenderFrame _frameNow;
    private Runtime _runtime = null!;
    private int _frameNumber;

    public RenderSystem()
    {
        _frame = new RenderFrame(this);
        _frameNow = new RenderFrame(this);
    }

    public RenderSettings Settings { get; } = new();
    public GlobalShaderValues Globals { get; } = new();
    public SortingLayers SortingLayers { get; } = new();

    /// <summary>The number of all active renderers.</summary>
    public int RendererCount => Index.Count;

    internal RendererIndex Index { get; } = new();
    internal List<Camera> Cameras { get; } = [];
    internal List<DirectionalLight> Lights { get; } = [];

    /// <summary>Whether an opaque view, such as a loading screen, covers all views below it.</summary>
    public bool IsCovered { get; private set; }

    /// <summary>
    /// False while covered views contain resources that the device has not prepared yet, and that would delay their first frame.
    /// </summary>
    public bool IsPrepared { get; set; } = true;

    public Camera? MainCamera => Cameras.Find(static camera => camera.Tag == Camera.MainTag);

    public Vector3 DirectionToLight => Lights.Count > 0 ? -Lights[0].Transform.Forward : Settings.DefaultLight;
    public Color LightColor => Lights.Count > 0 ? Lights[0].Color * Lights[0].Intensity : Color.White;
    internal bool LightCastsShadows => Lights.Count == 0 || Lights[0].CastsShadows;

    public void Attach(Runtime runtime)
    {
        _runtime = runtime;
        runtime.Loop.On(FramePhase.Render, Render);
    }

    /// <summary>Copies the present picture of the screen; null when nothing is drawn.</summary>
    public RenderTexture? CopyScreen()
    {
        if (_runtime.Find<IRenderDevice>() is not { } device)
            return null;

        var screen = _runtime.Get<Screen>();
        var copy = new RenderTexture(Math.Max(1, screen.Width), Math.Max(1, screen.Height), depthBits: 0) { Name = "Last picture" };
        return device.CopyScreen(copy) ? copy : null;
    }

    internal int NextFrameNumber() => ++_frameNumber;

    internal void RenderNow(Camera camera)
    {
        if (_runtime.Find<IRenderDevice>() is not { } device)
            return;

        _frameNow.Begin();
        _frameNow.AddView(camera);
        device.Draw(_frameNow);
        _frameNow.End();
    }

    private void Render()
    {
        if (_runtime.Find<IRenderDevice>() is not { } device)
            return;

        _ordered.Clear();
        _ordered.AddRange(Cameras);
        _ordered.Sort(ByDepth);
        _frame.Begin();
        Index.Settle(_frame.Number);
        var cover = _ordered.FindLastIndex(static camera => camera.CoversScreen && !camera.TargetTexture.Exists());
        (IsCovered, IsPrepared) = (cover >= 0, true);
        for (var i = 0; i < _ordered.Count; i++)
            _frame.AddView(_ordered[i], isHidden: i < cover && OnlyShows(_ordered[i]));

        device.Draw(_frame);
        NotifyVisibility();
        _frame.End();
    }

    /// <summary>Whether only the screen shows a camera's picture, so that it need not be drawn while another one covers it.</summary>
    private static bool OnlyShows(Camera camera) =>
        !camera.TargetTexture.Exists()
        && !camera.CommandsBeforeTransparent.Exists(static commands => commands.ReadsPicture)
        && !camera.CommandsAfterPicture.Exists(static commands => commands.ReadsPicture);

    private void NotifyVisibility()
    {
        foreach (var renderer in _visible)
        {
            if (renderer.LastSeenFrame != _frame.Number)
                renderer.SetVisible(false);
        }

        _visible.Clear();
        foreach (var renderer in _frame.Seen)
        {
            // Observers may have disabled the renderer.
            if (renderer.Cell == null)
                continue;

            renderer.SetVisible(true);
            _visible.Add(renderer);
        }
    }
}
