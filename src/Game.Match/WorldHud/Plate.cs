using System.Numerics;

namespace Game.Match.WorldHud;

/// <summary>What is written above one animal, as a crowd's layout sees it. In units of the displays' parent, with Y upwards.</summary>
public sealed class Plate
{
    private const float SecondsToGlide = 0.06f;
    private const float SecondsToFade = 0.08f;

    /// <summary>A name that comes and goes is worse than none.</summary>
    private const float SecondsOfCalm = 2.5f;

    /// <summary>From one frame to the next; who runs past another is not that fast.</summary>
    private const float ShortestJump = 14;

    private float _roomBefore;
    private float _sinceCovered = float.PositiveInfinity;

    /// <summary>What the health takes where it belongs, and whatever has to be read with it.</summary>
    public Rect Health { get; set; }

    /// <summary>Stands on the health; empty where there is none to read.</summary>
    public Vector2 NameSize { get; set; }

    /// <summary>It belongs to the player who looks.</summary>
    public bool IsOwn { get; set; }

    public bool IsLeftOfOwn { get; set; }

    /// <summary>It shows only where others leave room.</summary>
    public bool IsMinor { get; set; }

    /// <summary>How far up it belongs among the others.</summary>
    public float Room { get; set; }

    /// <summary>How far up it stands now.</summary>
    public float Lift { get; private set; }

    public float HealthOpacity { get; set; } = 1;

    public float NameOpacity { get; private set; } = 1;

    /// <summary>What matters more has the smaller value.</summary>
    public float Rank { get; set; }

    public Rect LiftedHealth => Health with { Y = Health.Y + Lift };

    public Rect LiftedName => new(Health.Center.X - NameSize.X / 2, Health.Max.Y + Lift, NameSize.X, NameSize.Y);

    /// <summary>Nobody reads it, and it will appear where it belongs.</summary>
    public void Reset() => Room = Lift = _roomBefore = 0;

    /// <summary>Stays exactly beside others who move, and glides where it changes sides.</summary>
    public void Glide(float seconds)
    {
        var (way, left) = (Room - _roomBefore, Lift - _roomBefore);
        _roomBefore = Room;
        if (MathF.Abs(way) >= ShortestJump)
            left -= way;

        Lift = Room + (MathF.Abs(left) < 0.5f ? 0 : left * MathF.Exp(-seconds / SecondsToGlide));
    }

    public void ShowName(bool isFree, float seconds)
    {
        _sinceCovered = isFree ? _sinceCovered + seconds : 0;
        var isShown = isFree && (NameOpacity > 0 || _sinceCovered >= SecondsOfCalm);
        NameOpacity = Math.Clamp(NameOpacity + (isShown ? seconds : -seconds) / SecondsToFade, 0, 1);
    }
}
