using System.Numerics;

namespace Engine.Rendering;

/// <summary>Renders the scene to the screen or a texture; cameras render in the order of their depth.</summary>
public sealed partial class Camera : Component
{
    [Dependency] private static partial RenderSystem Rendering { get; }
    [Dependency] private partial Screen Screen { get; }

    public const string MainTag = "MainCamera";

    /// <summary>The camera's position in the rendering order, lowest first.</summary>
    [Field] public float Depth { get; set; }

    /// <summary>The layers that the camera sees.</summary>
    [Field] public LayerMask CullingMask { get; set; } = LayerMask.All;

    /// <summary>The texture to which the camera renders; null for the screen.</summary>
    [Field] public partial RenderTexture? TargetTexture { get; set; }
    [Field] public CameraClear Clear { get; set; }
    [Field] public Color BackgroundColor { get; set; } = new(0.55f, 0.78f, 0.62f);
    [Field] private bool _orthographic;
    [Field] private float _orthographicSize = 5;
    [Field] private float _fieldOfView = 60;
    [Field] private float _nearClip = 0.3f;
    [Field] private float _farClip = 1000;
    [Field] public bool DrawsShadows { get; set; } = true;

    /// <summary>Whether the view fills the screen and is opaque. Cameras below it then only prepare their resources and do not draw.</summary>
    [Field] public bool CoversScreen { get; set; }

    /// <summary>
    /// True for a loading screen: on slow devices it is drawn less often while it covers the screen, to leave time for loading.
    /// </summary>
    [Field] public bool IsPatient { get; set; }

    /// <summary>Whether the camera shows a portrait of an animal, which keeps its full detail even in a small picture.</summary>
    [Field] public bool IsPortrait { get; set; }

    /// <summary>The first active camera whose object has the main camera's tag.</summary>
    public static Camera? Main => Rendering.MainCamera;

    /// <summary>The part of the target that the camera fills: left, bottom, width and height from 0 to 1.</summary>
    public Vector4 Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>Raised before the camera's draw calls are collected; render settings that a handler changes apply to this camera.</summary>
    public event Action? BeforeRender;

    /// <summary>Raised after the camera's draw calls were collected.</summary>
    public event Action? AfterRender;

    /// <summary>Commands that run before the camera's transparent geometry, in this order.</summary>
    public List<CommandList> CommandsBeforeTransparent { get; } = [];

    /// <summary>Commands that run after everything else of the camera is drawn, in this order.</summary>
    public List<CommandList> CommandsAfterPicture { get; } = [];

    public int PixelWidth => Math.Max(1, (int)(TargetSize.X * Viewport.Z));
    public int PixelHeight => Math.Max(1, (int)(TargetSize.Y * Viewport.W));

    internal Vector2 TargetSize => TargetTexture.Exists() ? TargetTexture.Size : Screen.Size;

    /// <summary>Renders the camera at once, even while it is disabled.</summary>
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
