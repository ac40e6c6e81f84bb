/*
 * Draws a frame's views into an off-screen picture or a render texture and copies the finished
 * screen to the window. Draw uploads the instance and bone rows once, then handles each view:
 * hidden ones are only prepared, others go through shadows, opaque batches, commands, transparent
 * batches and final commands. The methods share _target, the place now drawn to, and _state, which
 * must forget what it knows whenever OpenGL state is changed directly. Views at reduced resolution
 * are drawn to _world and enlarged into _screen. The OpenGL context must be current on the calling
 * thread.
 */
using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Rendering;
using Silk.NET.OpenGL;

namespace Engine.Desktop;

/// <summary>Draws frames with OpenGL 3.3.</summary>
public sealed unsafe partial class GlRenderDevice : IRenderDevice
{
    [Dependency] private partial Screen Screen { get; }
    [Dependency] private partial RenderSystem Rendering { get; }

    /// <summary>
    /// A loading screen is drawn again only after this many times the duration of its last drawing. On a machine without a graphics card,
    /// the processor has more important work.
    /// </summary>
    private const int PauseOfLoadingScreen = 5;

    private readonly GL _gl;
    private readonly GlResources _resources;
    private readonly GlState _state;
    private readonly GlRowBuffer _instances;
    private readonly GlRowBuffer _singleInstance;
    private readonly GlRowBuffer _bones;
    private readonly GlShadowMap _shadowMap;
    private readonly GlTarget _screen;
    private readonly GlTarget _world;
    private readonly uint _viewBlock;
    private readonly int _mostSamples;
    private GlTarget _target;
    /// <summary>
    /// Set at the start of Draw; the drawing methods and ShadowSize read it and therefore depend on
    /// a frame having begun.
    /// </summary>
    private RenderSystem _system = null!;
    /// <summary>
    /// Zero unless the picture shown last was a loading screen, so the first drawing of a loading
    /// screen does not have to wait.
    /// </summary>
    private TimeSpan _loadingScreenTook;
    private long _drawnAt;

    /// <summary>Uses the OpenGL context that is current on this thread.</summary>
    public GlRenderDevice(Func<string, nint> findFunction)
    {
        _gl = GL.GetApi(findFunction);
        _resources = new GlResources(_gl);
        _state = new GlState(_gl);
        _instances = new GlRowBuffer(_gl);
        _singleInstance = new GlRowBuffer(_gl);
        _bones = new GlRowBuffer(_gl);
        _shadowMap = new GlShadowMap(_gl);
        _target = _screen = new GlTarget(_gl);
        _world = new GlTarget(_gl);
        _viewBlock = _gl.GenBuffer();
        _mostSamples = _gl.GetInteger((GetPName)GLEnum.MaxSamples);
        Name = _gl.GetStringS(StringName.Renderer) ?? "";
        Vendor = _gl.GetStringS(StringName.Vendor) ?? "";
        Version = _gl.GetStringS(StringName.Version) ?? "";
        Limits = ReadLimits();
    }

    public string Name { get; }
    public string Vendor { get; }
    public string Version { get; }
    public GraphicsLimits Limits { get; }

    /// <summary>Whether the processor renders, because there is no graphics card.</summary>
    public bool IsSoftware => Name.Contains("llvmpipe") || Name.Contains("softpipe") || Name.Contains("SwiftShader") || Name.Contains("Basic Render");

    /// <summary>Whether the window is not visible and needs no picture.</summary>
    public bool IsUnseen { get; set; }

    /// <summary>Whether there is a new picture that the window does not show yet.</summary>
    public bool HasNewPicture { get; set; }

    /// <summary>
    /// Used both for the shadow map's size and for the view data given to shaders, which have to
    /// agree.
    /// </summary>
    private int ShadowSize => _system.Settings.Quality == GraphicsQuality.High ? 2048 : 1024;

    public void Draw(RenderFrame frame)
    {
        _system = frame.System;
        if (!_system.Globals.HasProperty(ShaderProperty.Noise))
            _system.Globals.SetTexture(ShaderProperty.Noise, NoiseTexture.Make());

        // Runs before this frame's targets are prepared, so that memory is released before more is
        // requested.
        _resources.FinishLatest();
        var samples = _system.Settings.Quality == GraphicsQuality.High ? Math.Min(4, _mostSamples) : 1;
        var scale = Math.Clamp(_system.Settings.RenderScale, 0.25f, 1);
        // At a reduced resolution, anti-aliasing happens in the smaller picture of the world; canvases smooth their edges themselves.
        _screen.Prepare(Screen.Width, Screen.Height, scale < 1 ? 1 : samples);
        // With a scale of 0.5, a window of 1920 by 1080 gets a world picture of 960 by 540. The
        // lower bound of 1 keeps tiny windows from producing a size of zero.
        if (scale < 1)
            _world.Prepare(Math.Max(1, (int)(Screen.Width * scale)), Math.Max(1, (int)(Screen.Height * scale)), samples);

        // Render textures without a sample count of their own take this one, so it must be set
        // before a view asks for its target.
        _resources.ScreenSamples = samples;
        _instances.Write(frame.Instances);
        _bones.Write(frame.Bones);
        _instances.Bind(GlProgram.InstancesUnit);
        _bones.Bind(GlProgram.BonesUnit);

        var (showsScreen, start) = (false, Stopwatch.GetTimestamp());
        // If the last loading screen took 20 ms, the next is drawn no sooner than 100 ms after
        // that one was finished. Without a drawing, the window keeps its picture.
        var isDrawn = !IsUnseen && (!IsLoading(frame) || Stopwatch.GetElapsedTime(_drawnAt, start) >= _loadingScreenTook * PauseOfLoadingScreen);
        _firstDraws.BeginFrame(isStill: !IsWaiting(frame));
        foreach (var view in frame.Views)
        {
            var isOnScreen = !view.Camera.TargetTexture.Exists();
            showsScreen |= isOnScreen;
            // A view into a render texture is drawn even while the screen is skipped, since its
            // result may be used elsewhere.
            if (view.IsHidden)
                Prepare(view);
            else if (isDrawn || !isOnScreen)
                DrawView(view);
        }

        // While the view is covered, one frame with unfinished first draws clears IsPrepared, and
        // the &= cannot set it again here. Once uncovered, the record of first draws is dropped.
        if (_system.IsCovered)
            _system.IsPrepared &= _firstDraws.AreDone;
        else
            _firstDraws.Forget();

        // Skipped frames leave the time stamps alone, so the pause is counted from the last
        // picture that really reached the window.
        if (showsScreen && isDrawn)
        {
            _screen.CopyToWindow(Screen.Width, Screen.Height);
            HasNewPicture = true;
            (_drawnAt, _loadingScreenTook) = (Stopwatch.GetTimestamp(), IsLoading(frame) ? Stopwatch.GetElapsedTime(start) : default);
        }

        _resources.FreeSome();
    }

    /// <summary>Whether a loading screen is the topmost view, so that the player cannot interact with anything.</summary>
    private static bool IsLoading(RenderFrame frame) =>
        frame.Views is [.., var last] && last.Camera is { IsPatient: true, CoversScreen: true };

    /// <summary>Whether a loading screen covers the other views, also below a dialog.</summary>
    private static bool IsWaiting(RenderFrame frame)
    {
        foreach (var view in frame.Views)
        {
            if (view.Camera is { IsPatient: true, CoversScreen: true })
                return true;
        }

        return false;
    }

    private GraphicsLimits ReadLimits()
    {
        const GetPName kilobytes = (GetPName)0x9048;
        // Major and minor become one number that is easy to compare: 3.3 gives 330 and 4.3 gives
        // 430.
        var version = _gl.GetInteger(GetPName.MajorVersion) * 100 + _gl.GetInteger(GetPName.MinorVersion) * 10;
        // The division turns kilobytes into megabytes. Without the extension the amount is
        // reported as 0, which means unknown rather than none.
        var memory = _gl.IsExtensionPresent("GL_NVX_gpu_memory_info") ? _gl.GetInteger(kilobytes) / 1024 : 0;
        return new GraphicsLimits(
            version, memory, _gl.GetInteger(GetPName.MaxTextureSize), _gl.GetInteger(GetPName.MaxCubeMapTextureSize), _gl.GetInteger(GetPName.MaxDrawBuffers),
            HasComputeShaders: version >= 430, HasCubemapArrays: version >= 400, HasSeparateBlending: version >= 400);
    }

    /// <summary>
    /// Without a source, the picture of the screen is read from _screen and not from the window, so
    /// it does not depend on what the window shows.
    /// </summary>
    public byte[] ReadPixels(RenderTexture? source) =>
        (source.Exists() ? _resources.TargetOf(source) : _screen).ReadPixels();

    public bool CopyScreen(RenderTexture target)
    {
        // A width of 0 means that there is no screen picture to copy; the target is then left
        // untouched.
        if (_screen.Width == 0)
            return false;

        _resources.TargetOf(target).TakePicture(_screen);
        return true;
    }

    /// <summary>
    /// Requests the program of each pass for the present keywords of material and globals, and
    /// ignores the results. It takes the globals from Rendering, so it also works before the first
    /// Draw.
    /// </summary>
    public void WarmUp(Material material)
    {
        var globals = Rendering.Globals;
        for (var pass = 0; pass < material.Shader.Passes.Count; pass++)
            _resources.ProgramOf(material, pass, globals);
    }

    public bool Prepare(Texture2D texture, int mostBytes) => _resources.Prepare(texture, mostBytes);

    /// <summary>Fills the window with a colour.</summary>
    internal void Fill(Color color)
    {
        // Framebuffer 0 is the window itself. _target is not changed, so drawing code has to bind
        // its target again afterwards.
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        Clear(color, color: true, depth: false);
    }

    private void DrawView(RenderView view)
    {
        var camera = view.Camera;
        // Comes first because it also uploads the view data, which the shadow passes read as well.
        var isCoarse = Select(view);
        if (view.HasShadows)
            DrawShadows(view, ShadowSize);

        _shadowMap.BindTexture(GlProgram.ShadowMapUnit);
        // Drawing shadows binds another framebuffer and viewport, so both are set again before the
        // picture is cleared.
        _target.BindForDrawing();
        SetViewport(camera);
        Clear(camera);

        var draws = view.Draws;
        DrawOpaque(draws.Batches[..draws.OpaqueCount]);
        Run(camera.CommandsBeforeTransparent, camera);
        // Transparent batches keep their order, with all passes of one before the next, because
        // blending depends on what is already behind. DrawOpaque instead goes pass by pass.
        foreach (ref readonly var batch in draws.Batches[draws.OpaqueCount..])
        {
            for (var pass = 0; pass < batch.Material.Shader.Passes.Count; pass++)
                DrawPass(batch, pass, isShadowMap: false);
        }

        Run(camera.CommandsAfterPicture, camera);
        // Enlarging comes after the last commands, so these still work on the small picture. Views
        // that follow draw over the result at full resolution.
        if (isCoarse)
            _screen.TakePicture(_world);
    }

    /// <summary>
    /// Passes the view's data to the shaders and selects its target; true for a view with reduced resolution, which is enlarged afterwards.
    /// </summary>
    private bool Select(RenderView view)
    {
        var camera = view.Camera;
        var isCoarse = IsDrawnCoarsely(camera);
        _target = camera.TargetTexture.Exists() ? _resources.TargetOf(camera.TargetTexture) : isCoarse ? _world : _screen;
        // Shaders get the height that is really drawn: the reduced one for a coarse view,
        // otherwise the camera's.
        WriteView(ViewData.Of(view, _system, Runtime.Current.Time, ShadowSize, isCoarse ? _world.Height : camera.PixelHeight));
        return isCoarse;
    }

    /// <summary>
    /// Whether a view is drawn with reduced resolution. That works only for views that fill the whole screen and start with an empty
    /// picture.
    /// </summary>
    private bool IsDrawnCoarsely(Camera camera) =>
        _system.Settings.RenderScale < 1 && !camera.TargetTexture.Exists() && !camera.Orthographic
        && camera.Clear == CameraClear.ColorAndDepth && camera.Viewport == new Vector4(0, 0, 1, 1);

    private void DrawShadows(RenderView view, int size)
    {
        _shadowMap.BindForDrawing(size);
        _state.Forget();
        _gl.Enable(EnableCap.PolygonOffsetFill);
        // Pushes the stored depth slightly away from the light, more on steep surfaces, so that
        // lit surfaces do not shadow themselves. It is disabled afterwards, or the visible picture
        // would be shifted too.
        _gl.PolygonOffset(1.5f, 3);
        foreach (ref readonly var batch in view.ShadowCasters.Batches)
        {
            for (var pass = 0; pass < batch.Material.Shader.Passes.Count; pass++)
                DrawPass(batch, pass, isShadowMap: true);
        }

        _gl.Disable(EnableCap.PolygonOffsetFill);
    }

    private void WriteView(ViewData data)
    {
        _gl.BindBuffer(BufferTargetARB.UniformBuffer, _viewBlock);
        _gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)Unsafe.SizeOf<ViewData>(), &data, BufferUsageARB.StreamDraw);
        // Binding point 0 is the one to which GlProgram connects its View block; both must change
        // together.
        _gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, _viewBlock);
    }

    private void SetViewport(Camera camera)
    {
        var part = camera.Viewport;
        // The viewport holds fractions of the target: (0.5, 0, 0.5, 1) on 1920 by 1080 starts at x
        // 960 and covers 960 by 1080 pixels.
        _gl.Viewport((int)(part.X * _target.Width), (int)(part.Y * _target.Height), (uint)(part.Z * _target.Width), (uint)(part.W * _target.Height));
    }

    private void Clear(Camera camera)
    {
        _state.Forget();
        if (camera.Clear == CameraClear.Nothing)
            return;

        var part = camera.Viewport;
        // glClear ignores the viewport but respects the scissor, so without it a camera with a
        // partial viewport would erase the whole target.
        _gl.Enable(EnableCap.ScissorTest);
        _gl.Scissor((int)(part.X * _target.Width), (int)(part.Y * _target.Height), (uint)(part.Z * _target.Width), (uint)(part.W * _target.Height));
        Clear(camera.BackgroundColor, color: camera.Clear == CameraClear.ColorAndDepth, depth: true);
        _gl.Disable(EnableCap.ScissorTest);
    }

    private void Clear(Color background, bool color, bool depth)
    {
        // glClear leaves depth untouched while depth writing is off, as a preceding pass may have
        // left it. This goes past _state, hence the Forget at the end.
        _gl.DepthMask(true);
        _gl.ClearColor(background.R, background.G, background.B, background.A);
        _gl.Clear((color ? ClearBufferMask.ColorBufferBit : 0) | (depth ? ClearBufferMask.DepthBufferBit : 0));
        _state.Forget();
    }
}
