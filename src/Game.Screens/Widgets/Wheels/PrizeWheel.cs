using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>
/// A prize wheel with lamps, and pegs that click against a pointer:
/// <c>&lt;PrizeWheel prizes="{Prizes}"/&gt;</c>. <see cref="Spin"/> spins it to a slice.
/// </summary>
public sealed partial class PrizeWheel : UiBehaviour
{
    private const float Circle = 360;
    private const float SecondsOfBeatAtRest = 0.7f, SecondsOfSpinBeat = 0.12f, SecondsOfVictoryBeat = 0.22f;

    /// <summary>The angle in degrees by which a peg pushes the pointer.</summary>
    private const float PushDegrees = 26;

    private const float SecondsToSwingBack = 0.07f;

    /// <summary>The angle in degrees by which the wheel is drawn back before it spins.</summary>
    private const float DrawBackDegrees = -16;

    private const float SecondsToDrawBack = 0.25f;
    private const float SecondsBetweenClicks = 0.05f;

    [Part] private WheelRotation _disc = null!;
    [Part] private RectTransform _pointer = null!;

    private float _beat, _push, _silence, _drawn;
    private int _peg;

    /// <summary>The prizes clockwise, the first one at the top.</summary>
    [Bind] public partial IReadOnlyList<WheelPrize> Prizes { get; set; } = [];

    /// <summary>The colours of the slices, which repeat.</summary>
    [Bind] public partial Color[] Colors { get; set; } = [Color.White];

    /// <summary>Whether the wheel is drawn back and waits for the server's draw.</summary>
    [Bind] public partial bool IsAwaited { get; set; }

    [Bind] public partial bool IsSpinning { get; private set; }

    /// <summary>The slice that has won, with the prize that the player gets; null before.</summary>
    [Bind] public partial WheelSlice? Winner { get; private set; }

    /// <summary>Whether the first of the two groups of blinking lamps is lit.</summary>
    [Bind] public partial bool IsOnBeat { get; private set; }

    /// <summary>The lamps of one group.</summary>
    [Bind] public IReadOnlyList<int> Lamps { get; } = [.. Enumerable.Range(0, 8)];

    [Bind] public bool AreOddLampsLit => IsOnBeat || Winner != null;
    [Bind] public bool AreEvenLampsLit => IsOnBeat == (Winner != null);
    [Bind] public bool HasWinner => Winner != null;

    [Bind] public IReadOnlyList<WheelSlice> Slices => [.. Prizes.Select((prize, index) => new WheelSlice(index, Prizes.Count, ColorOf(index), prize))];

    /// <summary>Rotates by half a slice, to the border between two slices.</summary>
    [Bind] public Vector3 HalfSlice => new(0, 0, Circle / 2 / Math.Max(1, Prizes.Count));

    /// <summary>Spins until the slice is at the pointer, and then shows the prize there.</summary>
    /// <returns>Completes when the wheel has stopped, or is destroyed.</returns>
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
        if (_beat > (IsSpinning || IsAwaited ? SecondsOfSpinBeat : HasWinner ? SecondsOfVictoryBeat : SecondsOfBeatAtRest))
            (_beat, IsOnBeat) = (0, !IsOnBeat);

        if (!IsSpinning && !HasWinner)
            DrawBack(time);

        MeetPegs(time);
    }

    /// <summary>Draws the wheel back while it waits, and lets it return if there was no draw.</summary>
    private void DrawBack(float time)
    {
        var way = (IsAwaited ? DrawBackDegrees : 0) - _drawn;
        if (way == 0)
            return;

        if (MathF.Abs(way) > 0.1f)
            way *= 1 - MathF.Exp(-time / SecondsToDrawBack);

        _drawn += way;
        _disc.Turn(way);
    }

    /// <summary>Lets each passing peg push the pointer.</summary>
    private void MeetPegs(float time)
    {
        if (Prizes.Count == 0)
            return;

        (_push, _silence) = (_push * MathF.Exp(-time / SecondsToSwingBack), _silence + time);
        var peg = (int)MathF.Floor(_disc.Turned / Circle * Prizes.Count + 0.5f);
        if (peg != _peg)
        {
            (_peg, _push) = (peg, PushDegrees);
            if (IsSpinning && _silence > SecondsBetweenClicks)
            {
                _silence = 0;
                SoundsManager.Play(SoundType.ButtonChangeSelectChar, SceneObject);
            }
        }

        _pointer.LocalEulerAngles = new Vector3(0, 0, -_push);
    }

    /// <summary>Returns a slice's colour, which differs from both neighbours, also between the last slice and the first.</summary>
    private Color ColorOf(int index) => Colors[index > 0 && index == Prizes.Count - 1 && index % Colors.Length == 0 ? Colors.Length / 2 : index % Colors.Length];
}

/// <summary>The prize on a slice.</summary>
/// <param name="Reward">Null for an empty slice.</param>
/// <param name="Amount">The amount as text; empty for prizes that exist only once.</param>
public sealed record WheelPrize(Reward? Reward, string Amount);

/// <summary>A slice of a wheel.</summary>
/// <param name="Count">The number of slices.</param>
public sealed partial record WheelSlice(int Index, int Count, Color Color, WheelPrize Prize)
{
    private const float Circle = 360;

    /// <summary>The slice's share of the circle, from 0 to 1.</summary>
    [Bind] public float Share => 1f / Count;

    /// <summary>The rotation from the slice's left edge to its middle, in degrees.</summary>
    [Bind] public Vector3 Turn => new(0, 0, Circle / 2 / Count);

    /// <summary>The size of the prize's picture, which shrinks with the number of slices.</summary>
    [Bind] public Vector2 PictureSize => new(MathF.Min(168, WidthAt(250)));

    [Bind] public Vector2 TextSize => new(MathF.Min(190, WidthAt(148)), 70);

    [Bind] public Color Tint => Color;
    [Bind] public Reward? Reward => Prize.Reward;
    [Bind] public string Amount => Prize.Amount;

    /// <param name="distance">The distance from the wheel's middle.</param>
    private float WidthAt(float distance) => Count < 3 ? distance : 1.9f * distance * MathF.Tan(MathF.PI / Count);
}
