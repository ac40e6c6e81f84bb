/*
 * Animates a sprite sheet by changing the texture scale and offset on a copy of the picture's
 * material. Play starts a pass, LateUpdate advances its time, and Show turns that time into a
 * tile. GetModifiedMaterial supplies the copy and can come before or after Play, since Tile keeps
 * the present state for it.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Engine.Ui;

namespace Game.Platform.Tweens;

/// <summary>Plays the tiles of a sprite sheet on the picture of the same object, from the top left tile on.</summary>
public sealed partial class UITween_FlipBook : UiBehaviour, IMaterialModifier
{
    private static readonly int Placement = ShaderProperty.ToId("_MainTex_ST");

    private Material? _material;
    private float _time;
    /// <summary>
    /// Counted from the top, and used only in SingleRow mode.
    /// </summary>
    private int _row;

    [Field] public bool PlayOnAwake { get; set; } = true;

    /// <summary>Number of columns and rows of the sheet.</summary>
    [Field] public Vector2 Tiles { get; set; } = Vector2.One;

    [Field] public SheetAnimation Mode { get; set; }

    /// <summary>Whether each pass plays a random row.</summary>
    [Field] public bool RandomRow { get; set; } = true;

    /// <summary>
    /// Read only in SingleRow mode with RandomRow off.
    /// </summary>
    [Field] public MinMaxCurve StartRow { get; set; }
    [Field] public float Duration { get; set; } = 1;

    /// <summary>The played share of the sheet, over the pass.</summary>
    [Field] public MinMaxCurve FrameOverTime { get; set; } = new(1, AnimationCurve.Rising);

    [Field] public int StartFrame { get; set; }
    [Field] public bool Loop { get; set; } = true;

    [Field] public ObjectEvent OnStart { get; private set; } = new();
    [Field] public ObjectEvent OnFinish { get; private set; } = new();
    [Field] public ObjectEvent OnLoop { get; private set; } = new();

    public bool IsPlaying { get; private set; }

    /// <summary>The tile on show, in shares of the sheet from 0 to 1.</summary>
    public Rect Tile { get; private set; } = new(0, 0, 1, 1);

    public Material GetModifiedMaterial(Material baseMaterial)
    {
        // A copy, so that other pictures using the base material keep their own tile.
        _material = new Material(baseMaterial);
        ShowTile(_material);
        return _material;
    }

    [Handler]
    public void Play()
    {
        OnStart.Invoke();
        BeginPass();
        IsPlaying = true;
        Show();
    }

    /// <summary>
    /// Tile is left alone, so the last tile stays on show.
    /// </summary>
    [Handler] public void Stop() => (_time, IsPlaying) = (0, false);

    protected override void Start()
    {
        if (PlayOnAwake)
            Play();
    }

    protected override void LateUpdate()
    {
        if (!IsPlaying)
            return;

        _time += Runtime.Current.Time.Delta;
        if (_time > Duration)
        {
            if (!Loop)
            {
                // Stopping comes first, so that a listener of OnFinish can call Play again without
                // being stopped right after.
                Stop();
                OnFinish.Invoke();
                return;
            }

            OnLoop.Invoke();
            BeginPass();
        }

        Show();
    }

    private void BeginPass()
    {
        // Time beyond the end of the previous pass is dropped.
        _time = 0;
        if (Mode == SheetAnimation.SingleRow)
            _row = RandomRow ? Runtime.Current.Random.Next(Math.Max((int)Tiles.Y, 1)) : (int)StartRow.Evaluate(0, (float)Runtime.Current.Random.NextDouble());
    }

    private void Show()
    {
        var columns = (int)Tiles.X;
        var shown = FrameOverTime.Evaluate(_time / Duration);
        // Tiles must be at least 1 by 1; with a count of 0, last is -1 and Math.Clamp throws.
        var last = columns * (int)Tiles.Y - 1;
        var frame = Mode == SheetAnimation.WholeSheet
            ? StartFrame + (int)(shown * (last + 1))
            : _row * columns + (int)(shown * columns + StartFrame);
        // In a 4 by 4 whole sheet from frame 0, a share of 0.5 gives frame 8, so row 2, column 0.
        // A share of 1 gives 16, clamped to 15.
        var (row, column) = Math.DivRem(Math.Clamp(frame, 0, last), columns);
        // Rows count from the top but texture coordinates from the bottom: row 2 of 4 starts at 1
        // - 3 / 4 = 0.25.
        Tile = new Rect(new Vector2(column / Tiles.X, 1 - (row + 1) / Tiles.Y), Vector2.One / Tiles);
        if (_material.Exists())
            ShowTile(_material);
    }

    /// <summary>
    /// The shader property holds the scale in X and Y and the offset in Z and W.
    /// </summary>
    private void ShowTile(Material material) => material.SetVector(Placement, new Vector4(Tile.Width, Tile.Height, Tile.X, Tile.Y));
}
