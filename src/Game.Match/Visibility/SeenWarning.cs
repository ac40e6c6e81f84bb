using System.Numerics;
using Engine.Rendering;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Visibility;

/// <summary>Warns the local player when another character sees them although they hide. Each other character checks this at intervals.</summary>
internal sealed partial class SeenWarning(VisibilityController character)
{
    private const float Seconds = 1;
    private const float ViewMargin = 0.015f;

    private float _age;
    private int _nextTest;

    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>The way in which the hidden character is seen. It changes at most once a second.</summary>
    public VisibilitySpecial Present
    {
        get;
        set
        {
            Previous = field;
            field = value;
        }
    }

    public VisibilitySpecial Previous { get; private set; }

    public void Clear()
    {
        (_age, _nextTest) = (0, 0);
        (Present, Previous) = (VisibilitySpecial.None, VisibilitySpecial.None);
    }

    public void EndFrame()
    {
        _age += Runtime.Current.Time.Delta;
        if (_age < Seconds)
            return;

        _age = 0;
        Present = VisibilitySpecial.None;
    }

    /// <summary>Warns the local player if this character sees them.</summary>
    public void Test()
    {
        if (!character.IsPlayer || character.IsDead || character.IsOutOfSight || GameCore.Tick < _nextTest || !GameCore.IsClient
            || MainPlayer?.VisibilityHolder is not { IsStarted: true, Behaviour: var watched }
            || !watched.Exists() || watched == character || watched.IsBeingSeenButItShouldNot != VisibilitySpecial.None)
            return;

        _nextTest = GameCore.Tick + GameCore.ToTicks(Runtime.Current.Random.Next(1000));
        watched.IsBeingSeenButItShouldNot = HowSeen(watched, character);
    }

    private static VisibilitySpecial HowSeen(VisibilityController hidden, VisibilityController other)
    {
        if (hidden.IsSameTeam(other))
            return VisibilitySpecial.None;

        var special = FindSpecial(hidden, other);
        if (special != VisibilitySpecial.None)
            return special;

        if (hidden.IsVisibleBy(other) == VisibilityStatus.Invisible || other.IsVisibleBy(hidden) == VisibilityStatus.Invisible
            || hidden.IsOpenlySeen || !IsInView(hidden))
            return VisibilitySpecial.None;

        var distance = Vector3.DistanceSquared(hidden.Transform.Position, other.Transform.Position);
        if (!IsFairlySeen(hidden, other, distance))
            return other.GetVisibilitySpecial();

        if (!hidden.HasType(VisibilityType.InvisibilitySpecial))
            return VisibilitySpecial.None;

        var radius = hidden.GetCurrentVisibilityRadius(VisibilityType.InvisibilitySpecial);
        return distance <= radius * radius ? VisibilitySpecial.Generic : other.GetVisibilitySpecial();
    }

    private static VisibilitySpecial FindSpecial(VisibilityController hidden, VisibilityController other)
    {
        foreach (var checker in hidden.Checkers)
        {
            if (checker.Exists() && checker.IsSeenBy(other, out var special) is var _ && special != VisibilitySpecial.None)
                return special;
        }

        foreach (var checker in other.Checkers)
        {
            if (checker.Exists() && checker.CanSee(hidden, out var special) is var _ && special != VisibilitySpecial.None)
                return special;
        }

        return VisibilitySpecial.None;
    }

    /// <summary>Whether the character is seen in the usual way: in the open, or from close by in the same grass.</summary>
    private static bool IsFairlySeen(VisibilityController hidden, VisibilityController other, float squaredDistance)
    {
        var grass = hidden.GetConfig(VisibilityType.Grass);
        if (!grass.Exists())
            return true;

        var radius = hidden.GetCurrentVisibilityRadius(VisibilityType.Grass);
        return other.HasConfig(grass.Id) && squaredDistance <= radius * radius;
    }

    private static bool IsInView(VisibilityController hidden)
    {
        if (!Camera.Main.Exists())
            return false;

        var place = Camera.Main.WorldToViewportPoint(hidden.Transform.Position);
        return place.X is >= ViewMargin and <= 1 - ViewMargin && place.Y is >= ViewMargin and <= 1 - ViewMargin;
    }
}
