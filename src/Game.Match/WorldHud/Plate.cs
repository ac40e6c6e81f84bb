using System.Numerics;

namespace Game.Match.WorldHud;

/// <summary>The health bar and name above one animal, as the layout sees them. In units of the displays' parent, with Y upwards.</summary>
public sealed class Plate
{
    private const float SecondsToGlide = 0.06f;
    private const float SecondsToFade = 0.08f;

    /// <summary>Seconds for which a place must be free before a name reappears there, so that names do not flicker.</summary>
    private const float SecondsUntilNameReturns = 2.5f;

    /// <summary>Shortest change of the layout's offset between two frames that counts as a change of sides. Running animals move less.</summary>
    private const float ShortestSideChange = 14;

    private float _roomBefore;
    private float _sinceCovered = float.PositiveInfinity;

    /// <summary>The area of the health bar without an offset, including warnings beside it.</summary>
    public Rect Health { get; set; }

    /// <summary>The size of the name above the health bar; zero for none.</summary>
    public Vector2 NameSize { get; set; }

    /// <summary>Whether it belongs to the player whom the viewer controls or watches.</summary>
    public bool IsOwn { get; set; }

    public bool IsLeftOfOwn { get; set; }

    /// <summary>Whether it is only shown where others leave room.</summary>
    public bool IsMinor { get; set; }

    /// <summary>The vertical offset that the layout has chosen.</summary>
    public float Room { get; set; }

    /// <summary>The present vertical offset, which follows <see cref="Room"/> smoothly.</summary>
    public float Lift { get; private set; }

    public float HealthOpacity { get; set; } = 1;

    public float NameOpacity { get; private set; } = 1;

    /// <summary>The order of importance, the most important first.</summary>
    public float Rank { get; set; }

    public Rect LiftedHealth => Health with { Y = Health.Y + Lift };

    public Rect LiftedName => new(Health.Center.X - NameSize.X / 2, Health.Max.Y + Lift, NameSize.X, NameSize.Y);

    /// <summary>Resets the offsets of a plate that is not visible, so that it reappears without gliding.</summary>
    public void Reset() => Room = Lift = _roomBefore = 0;

    /// <summary>Follows small changes of the layout's offset at once, and glides after a change of sides.</summary>
    public void Glide(float seconds)
    {
        var (way, left) = (Room - _roomBefore, Lift - _roomBefore);
        _roomBefore = Room;
        if (MathF.Abs(way) >= ShortestSideChange)
            left -= way;

        Lift = Room + (MathF.Abs(left) < 0.5f ? 0 : left * MathF.Exp(-seconds / SecondsToGlide));
    }

    public void ShowName(bool isFree, float seconds)
    {
        _sinceCovered = isFree ? _sinceCovered + seconds : 0;
        var isShown = isFree && (NameOpacity > 0 || _sinceCovered >= SecondsUntilNameReturns);
        NameOpacity = Math.Clamp(NameOpacity + (isShown ? seconds : -seconds) / SecondsToFade, 0, 1);
    }
}
