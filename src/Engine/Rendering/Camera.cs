using System.Numerics;

namespace Engine.Rendering;

/// <summary>Draws what it sees, into the screen or a texture; cameras draw in the order of their depth.</summary>
public sealed partial class Camera : Component
{
    [Dependency] private static partial RenderSystem Rendering { get; }
    [Dependency] private partial Screen Screen { get; }

    public const string MainTag = "MainCamera";

    /// <summary>The camera's place in the order of drawing, lowest first.</summary>
    [Field] public float Depth { get; set; }

    /// <summary>The layers that the camera sees.</summary>
    [Field] public LayerMask CullingMask { get; set; } = LayerMask.All;

    /// <summary>Where the picture goes; none for the screen.</summary>
    [Field] public partial RenderTexture? TargetTexture { get; set; }
    [Field] public CameraClear Clear { get; set; }
    [Field] public Color BackgroundColor { get; set; } = new(0.55f, 0.78f, 0.62f);
    [Field] private bool _orthographic;
    [Field] private float _orthographicSize = 5;
    [Field] private float _fieldOfView = 60;
    [Field] private float _nearClip = 0.3f;
    [Field] private float _farClip = 1000;
    [Field] public bool DrawsShadows { get; set; } = true;

    /// <summary>True while the picture fills the screen and lets nothing through: what comes below it is only made ready.</summary>
    [Field] public bool CoversScreen { get; set; }

    /// <summary>True for a loading screen: where drawing takes long, it is drawn seldom while it covers the screen, and leaves the time to what it waits for.</summary>
    [Field] public bool IsPatient { get; set; }

    /// <summary>Whoever can move is looked at closely here, and keeps all details in a small picture, too.</summary>
    [Field] public bool IsPortrait { get; set; }

    /// <summary>The first active camera whose object has the main camera's tag.</summary>
    public static Camera? Main => Rendering.MainCamera;

    /// <summary>The part of the target that the camera fills: left, bottom, width and height from 0 to 1.</summary>
    public Vector4 Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>Raised before the camera's picture is put together; render settings that a handler changes hold for this camera.</summary>
    public event Action? BeforeRender;

    /// <summary>Raised after the camera's picture was put together.</summary>
    public event Action? AfterRender;

    /// <summary>Commands that run before the camera's transparent geometry, in this order.</summary>
    public List<CommandList> CommandsBeforeTransparent { get; } = [];

    /// <summary>Commands that run once the camera's picture is complete, in this order.</summary>
    public List<CommandList> CommandsAfterPicture { get; } = [];

    public int PixelWidth => Math.Max(1, (int)(TargetSize.X * Viewport.Z));
    public int PixelHeight => Math.Max(1, (int)(TargetSize.Y * Viewport.W));

    internal Vector2 TargetSize => TargetTexture.Exists() ? TargetTexture.Size : Screen.Size;

    /// <summary>Draws the camera's picture at once, also while the camera is switched off.</summary>
    public void Render() => Rendering.RenderNow(this);

    internal void RaiseBeforeRender() => BeforeRender?.Invoke();
    internal void RaiseAfterRender() => AfterRender?.Invoke();

    private protected override void OnStateChanged(bool on)
    {
        base.OnStateChanged(on);
        var cameras = Rendering.Cameras;
        if (on)
            cameras.Add(this);
        else
            cameras.Remove(this);
    }
}
