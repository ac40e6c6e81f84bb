using System.Numerics;

namespace Engine;

/// <summary>The state of one tween or sequence; the object is reused.</summary>
internal sealed partial class TweenState
{
    // Rounding errors in the sum of frame times must not delay the end by a frame.
    private const float Rounding = 1e-5f;

    private bool _isRewound;

    /// <summary>Changes when the tween ends, so that old handles cannot affect the next tween that uses this object.</summary>
    public int Run { get; private set; }

    /// <summary>The object by which the tween can be found, and with whose destruction it ends.</summary>
    public object? Target { get; set; }

    public object? Subject { get; set; }
    public TweenProperty? Property { get; set; }
    public Vector4 To { get; set; }

    /// <summary>The start value; null for the property's value when the change begins.</summary>
    public Vector4? FixedStart { get; set; }

    /// <summary>Whether the change is added to the property's value, which other code may change at the same time.</summary>
    public bool IsAdditive { get; set; }
    public TweenPath Path { get; set; }

    public float Duration { get; set; }
    public float Delay { get; set; }
    public float Waited { get; set; }
    public int Loops { get; set; } = 1;
    public LoopMode LoopMode { get; set; }
    public Ease Ease { get; set; } = Ease.OutQuad;
    public float Overshoot { get; set; } = Easing.DefaultOvershoot;
    public Func<float, float>? Curve { get; set; }
    public Clock Clock { get; set; }

    public Action? Started { get; set; }
    public Action? Updated { get; set; }
    public Action? Looped { get; set; }
    public Action? Completed { get; set; }
    public Action? Killed { get; set; }

    public bool IsPlaying { get; set; } = true;

    /// <summary>Whether the tween can be played again after its end, until it is killed.</summary>
    public bool IsKept { get; set; }

    public bool IsComplete { get; private set; }
    public bool IsOver { get; private set; }
    public bool IsListed { get; set; }
    public int PlayedInFrame { get; set; }

    /// <summary>Seconds since the delay ended, in all loops together.</summary>
    public double Elapsed { get; private set; }

    public double TotalDuration => Loops < 0 ? double.PositiveInfinity : (double)Duration * Loops;

    private Vector4 From { get; set; }
    private Vector4 End { get; set; }

    /// <summary>The change that an additive tween has added so far.</summary>
    private Vector4 Added { get; set; }
    private bool HasBegun { get; set; }
    private int Loop { get; set; }

    /// <summary>Advances by some seconds; runs the completion callbacks at the end.</summary>
    public void Advance(float seconds)
    {
        BringBackStart();
        if (Waited < Delay)
        {
            Waited += seconds;
            if (Waited < Delay - Rounding)
                return;

            seconds = MathF.Max(0, Waited - Delay);
            Waited = Delay;
        }

        MoveTo(Elapsed + seconds, callbacks: true);
        if (!IsOver && Elapsed >= TotalDuration)
            Finish();
    }

    /// <summary>Jumps to the end; an endless tween continues.</summary>
    public void Complete(bool callbacks)
    {
        if (IsOver || IsComplete || Loops < 0)
            return;

        BringBackStart();
        Waited = Delay;
        MoveTo(TotalDuration, callbacks);
        Finish();
    }

    public void Kill()
    {
        if (IsOver)
            return;

        IsOver = true;
        Run++;
        if (Killed is { } handler)
            Guard.Run(handler);

        KillSteps();
    }

    /// <summary>Goes back to the start; the next update sets the original values.</summary>
    public void Rewind()
    {
        _isRewound = HasBegun;
        Elapsed = 0;
        Waited = 0;
        IsComplete = false;
    }

    /// <summary>Resets the state for its next use.</summary>
    public void Clear()
    {
        Target = Subject = null;
        Property = null;
        To = From = Added = default;
        Path = default;
        FixedStart = null;
        IsAdditive = IsKept = IsComplete = IsOver = IsListed = HasBegun = _isRewound = false;
        Duration = Delay = Waited = 0;
        Loops = 1;
        LoopMode = LoopMode.Restart;
        Ease = Ease.OutQuad;
        Overshoot = Easing.DefaultOvershoot;
        Curve = null;
        Clock = Clock.Scaled;
        Started = Updated = Looped = Completed = Killed = null;
        IsPlaying = true;
        Elapsed = 0;
        Loop = 0;
        ClearSteps();
    }

    private void BringBackStart()
    {
        if (!_isRewound)
            return;

        _isRewound = false;
        Reset(keepStart: true);
    }

    private void Finish()
    {
        IsComplete = true;
        IsPlaying = false;
        if (Completed is { } handler)
            Guard.Run(handler);

        // The callback may have played the tween again.
        if (IsComplete && !IsKept)
            Kill();
    }

    private void MoveTo(double position, bool callbacks)
    {
        if (!HasBegun)
            Begin(callbacks);

        var loopBefore = Loop;
        var isBackwards = position < Elapsed;
        Elapsed = position >= TotalDuration - Rounding ? TotalDuration : position;
        Loop = Duration <= 0 ? Math.Max(0, Loops - 1) : (int)Math.Min(Elapsed / Duration, Loops < 0 ? int.MaxValue : Loops - 1);
        var place = Duration <= 0 ? 0 : (float)(Elapsed - (double)Loop * Duration);
        if (IsSequence)
            MoveSteps(loopBefore, place, isBackwards, callbacks);
        else if (Property != null)
            Apply(Duration <= 0 ? 1 : MathF.Min(1, place / Duration));

        if (!callbacks || IsOver)
            return;

        if (Updated is { } updated)
            Guard.Run(updated);

        if (Loop != loopBefore && Looped is { } looped)
            Guard.Run(looped);
    }

    private void Begin(bool callbacks)
    {
        HasBegun = true;
        if (Property != null)
        {
            From = FixedStart ?? Property.Get(Subject!);
            End = IsAdditive ? From + To : To;
            Added = default;
        }

        if (callbacks && Started is { } handler)
            Guard.Run(handler);
    }

    private void Apply(float share)
    {
        var back = LoopMode == LoopMode.Yoyo && (Loop & 1) != 0;
        var time = back ? 1 - share : share;
        var eased = Curve != null ? Curve(time) : Easing.Evaluate(Ease, time, Overshoot);
        if (LoopMode == LoopMode.Incremental)
            eased += Loop;

        var to = Path.Shape is TweenShape.Punch or TweenShape.Shake ? From : End;
        Write(Property!.Between(From, to, eased) + Path.Offset(time));
    }

    private void Write(Vector4 value)
    {
        if (IsAdditive)
        {
            var change = value - From;
            value = Property!.Get(Subject!) + change - Added;
            Added = change;
        }

        Property!.Set(Subject!, value);
    }

    private void Reset(bool keepStart)
    {
        if (IsSequence)
            ResetSteps(keepStart);
        else if (Property != null && keepStart)
            Write(From);

        Elapsed = 0;
        Loop = 0;
        HasCalled = false;
        if (!keepStart)
            HasBegun = false;
    }
}
