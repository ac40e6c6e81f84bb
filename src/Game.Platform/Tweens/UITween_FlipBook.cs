using System.Numerics;
using Engine.Particles;
using Engine.Ui;

namespace Game.Platform.Tweens;

/// <summary>Shows the tiles of a picture one after the other, from the top left one on.</summary>
public sealed partial class UITween_FlipBook : UiBehaviour
{
    private float _time;
    private int _row;

    [Field] public bool PlayOnAwake { get; set; } = true;

    /// <summary>Columns and rows of the picture.</summary>
    [Field] public Vector2 Tiles { get; set; } = Vector2.One;

    [Field] public SheetAnimation Mode { get; set; }

    /// <summary>Chooses another row for every pass.</summary>
    [Field] public bool RandomRow { get; set; } = true;

    [Field] public MinMaxCurve StartRow { get; set; }
    [Field] public float Duration { get; set; } = 1;

    /// <summary>How much of the sheet was shown, over the pass.</summary>
    [Field] public MinMaxCurve FrameOverTime { get; set; } = new(1, AnimationCurve.Rising);

    [Field] public int StartFrame { get; set; }
    [Field] public bool Loop { get; set; } = true;

    [Field] public ObjectEvent OnStart { get; private set; } = new();
    [Field] public ObjectEvent OnFinish { get; private set; } = new();
    [Field] public ObjectEvent OnLoop { get; private set; } = new();

    public bool IsPlaying { get; private set; }

    [Handler]
    public void Play()
    {
        OnStart.Invoke();
        BeginPass();
        IsPlaying = true;
        Show();
    }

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
        _time = 0;
        if (Mode == SheetAnimation.SingleRow)
            _row = (int)(RandomRow ? Random.Shared.NextSingle() * Tiles.Y : StartRow.Evaluate(0, Random.Shared.NextSingle()));
    }

    private void Show()
    {
        var picture = GetComponent<RawImage>();
        if (!picture.Exists())
            return;

        var columns = (int)Tiles.X;
        var shown = FrameOverTime.Evaluate(_time / Duration);
        var last = columns * (int)Tiles.Y - 1;
        var frame = Mode == SheetAnimation.WholeSheet
            ? StartFrame + (int)(shown * (last + 1))
            : _row * columns + (int)(shown * columns + StartFrame);
        var (row, column) = Math.DivRem(Math.Clamp(frame, 0, last), columns);
        picture.UvRect = new Rect(new Vector2(column / Tiles.X, 1 - (row + 1) / Tiles.Y), Vector2.One / Tiles);
    }
}
