using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>A wheel of prizes with lamps around it, whose pegs click against the pointer: <c>&lt;PrizeWheel prizes="{Prizes}"/&gt;</c>. It stops where <see cref="Spin"/> says.</summary>
public sealed partial class PrizeWheel : UiBehaviour
{
    private const float Circle = 360;
    private const float BeatAtRest = 0.7f, BeatOfSpin = 0.12f, BeatOfVictory = 0.22f;

    /// <summary>How far a peg pushes the pointer, in degrees.</summary>
    private const float Push = 26;

    private const float SecondsToSwingBack = 0.07f;

    /// <summary>How far the wheel is drawn back before it is let go, in degrees.</summary>
    private const float DrawnBack = -16;

    private const float SecondsToDrawBack = 0.25f;
    private const float SecondsBetweenClicks = 0.05f;

    [Part] private WheelRotation _disc = null!;
    [Part] private RectTransform _pointer = null!;

    private float _beat, _push, _silence, _drawn;
    private int _peg;

    /// <summary>In the order of the clock, the first one on top.</summary>
    [Bind] public partial IReadOnlyList<WheelPrize> Prizes { get; set; } = [];

    /// <summary>Of the slices, one after the other.</summary>
    [Bind] public partial Color[] Colors { get; set; } = [Color.White];

    /// <summary>It will turn as soon as somebody knows where to.</summary>
    [Bind] public partial bool IsAwaited { get; set; }

    [Bind] public partial bool IsSpinning { get; private set; }

    /// <summary>The slice that has won, as it says what the player gets; none before.</summary>
    [Bind] public partial WheelSlice? Winner { get; private set; }

    /// <summary>Every other lamp shines, and then the rest.</summary>
    [Bind] public partial bool IsOnBeat { get; private set; }

    /// <summary>Half of them.</summary>
    [Bind] public IReadOnlyList<int> Lamps { get; } = [.. Enumerable.Range(0, 8)];

    [Bind] public bool AreOddLampsLit => IsOnBeat || Winner != null;
    [Bind] public bool AreEvenLampsLit => IsOnBeat == (Winner != null);
    [Bind] public bool HasWinner => Winner != null;

    [Bind] public IReadOnlyList<WheelSlice> Slices => [.. Prizes.Select((prize, index) => new WheelSlice(index, Prizes.Count, ColorOf(index), prize))];

    /// <summary>Between the slices.</summary>
    [Bind] public Vector3 HalfSlice => new(0, 0, Circle / 2 / Math.Max(1, Prizes.Count));

    /// <summary>Turns until a slice stands at the pointer, and shows there what the player gets.</summary>
    /// <returns>Ends when everybody has seen it, or the wheel is gone.</returns>
    public async Task Spin(int index, WheelPrize won)
    {
        index = Math.Clamp(index, 0, Prizes.Count - 1);
        (Winner, IsSpinning, _drawn) = (null, true, 0);
        await _disc.SpinNow(Prizes.Count, index);
        if (!this.Exists())
            return;

        (Winner, IsSpinning) = (Slices[index] with { Prize = won }, false);
        SoundsManager.Play(SoundType.OpenChestPrizeReveal, SceneObject);
    }

    protected override void Update()
    {
        var time = Runtime.Current.Time.Delta;
        _beat += time;
        if (_beat > (IsSpinning || IsAwaited ? BeatOfSpin : HasWinner ? BeatOfVictory : BeatAtRest))
            (_beat, IsOnBeat) = (0, !IsOnBeat);

        if (!IsSpinning && !HasWinner)
            DrawBack(time);

        MeetPegs(time);
    }

    /// <summary>Winds the wheel up, and lets it back when nothing comes of it.</summary>
    private void DrawBack(float time)
    {
        var way = (IsAwaited ? DrawnBack : 0) - _drawn;
        if (way == 0)
            return;

        if (MathF.Abs(way) > 0.1f)
            way *= 1 - MathF.Exp(-time / SecondsToDrawBack);

        _drawn += way;
        _disc.Turn(way);
    }

    /// <summary>Each peg takes the pointer along for a moment.</summary>
    private void MeetPegs(float time)
    {
        if (Prizes.Count == 0)
            return;

        (_push, _silence) = (_push * MathF.Exp(-time / SecondsToSwingBack), _silence + time);
        var peg = (int)MathF.Floor(_disc.Turned / Circle * Prizes.Count + 0.5f);
        if (peg != _peg)
        {
            (_peg, _push) = (peg, Push);
            if (IsSpinning && _silence > SecondsBetweenClicks)
            {
                _silence = 0;
                SoundsManager.Play(SoundType.ButtonChangeSelectChar, SceneObject);
            }
        }

        _pointer.LocalEulerAngles = new Vector3(0, 0, -_push);
    }

    /// <summary>No slice looks like its neighbour, not even where the circle closes.</summary>
    private Color ColorOf(int index) => Colors[index > 0 && index == Prizes.Count - 1 && index % Colors.Length == 0 ? Colors.Length / 2 : index % Colors.Length];
}

/// <summary>What stands on a slice of a wheel.</summary>
/// <param name="Reward">None leaves the slice empty.</param>
/// <param name="Amount">As players read it; nothing for what exists once.</param>
public sealed record WheelPrize(Reward? Reward, string Amount);

/// <summary>One slice of a wheel.</summary>
/// <param name="Count">How many there are.</param>
public sealed partial record WheelSlice(int Index, int Count, Color Color, WheelPrize Prize)
{
    private const float Circle = 360;

    /// <summary>The part of the circle that it takes.</summary>
    [Bind] public float Share => 1f / Count;

    /// <summary>From the left edge of the slice to its middle.</summary>
    [Bind] public Vector3 Turn => new(0, 0, Circle / 2 / Count);

    /// <summary>Of many prizes each has less room.</summary>
    [Bind] public Vector2 PictureSize => new(MathF.Min(168, WidthAt(250)));

    [Bind] public Vector2 TextSize => new(MathF.Min(190, WidthAt(148)), 70);

    [Bind] public Color Tint => Color;
    [Bind] public Reward? Reward => Prize.Reward;
    [Bind] public string Amount => Prize.Amount;

    /// <param name="distance">From the middle of the wheel.</param>
    private float WidthAt(float distance) => Count < 3 ? distance : 1.9f * distance * MathF.Tan(MathF.PI / Count);
}
