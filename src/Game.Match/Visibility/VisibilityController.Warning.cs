/*
 * Finds out whether the watched player is seen although it hides, and keeps by which sense. Other
 * player characters run RefreshIsBeingSeenFlag on a client at random intervals and write their
 * result into the watched character, not into themselves. They test only while its value is None,
 * so the first sense found stays until ClearOldWarning resets it.
 */
using System.Numerics;
using Engine.Rendering;
using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Visibility;

/// <remarks>The player of this program is warned when somebody sees him although he hides. All others test for it now and then.</remarks>
public partial class VisibilityController
{
    private const float WarningSeconds = 1;
    private const float ViewMargin = 0.015f;

    private float _refreshIsBeingSeenFlagCount;
    private int _refreshIsBeingSeenFlagTick;
    private VisibilitySpecial _isBeingSeenButItShouldNot;

    /// <summary>By what the character is seen although it hides; it changes at most once a second.</summary>
    public VisibilitySpecial IsBeingSeenButItShouldNot
    {
        get => _isBeingSeenButItShouldNot;
        set
        {
            // Assigning the same value twice makes both properties equal, so the previous value
            // survives only until the next assignment.
            PreviousIsBeingSeenButItShouldNot = _isBeingSeenButItShouldNot;
            _isBeingSeenButItShouldNot = value;
        }
    }

    public VisibilitySpecial PreviousIsBeingSeenButItShouldNot { get; private set; }

    private static void ForEachOverlay(Action<IEffect> action)
    {
        if (!Camera.Main.Exists())
            return;

        foreach (var overlay in Camera.Main.SceneObject.GetComponents<IEffect>())
            action(overlay);
    }

    private void RefreshIsBeingSeenFlag()
    {
        if (!_hasPlayerController || Tick < _refreshIsBeingSeenFlagTick || !GameCore.IsClient
            || MainPlayer?.VisibilityHolder is not { IsStarted: true, Behaviour: var watched }
            || !watched.Exists() || watched == this || watched.IsBeingSeenButItShouldNot != VisibilitySpecial.None)
            return;

        // The random wait spreads the tests of many characters over different ticks.
        _refreshIsBeingSeenFlagTick = Tick + ToTicks(Runtime.Current.Random.Next(1000));
        watched.IsBeingSeenButItShouldNot = watched.CalculateIsBeingSeenButItShouldNotBy(this);
    }

    private VisibilitySpecial CalculateIsBeingSeenButItShouldNotBy(VisibilityController other)
    {
        if (IsSameTeam(other))
            return VisibilitySpecial.None;

        var special = FindSpecial(other);
        if (special != VisibilitySpecial.None)
            return special;

        // Both must see each other, and the character must be on screen. One that has just acted
        // or is forced visible gets no warning, since its hiding place does not cover it then.
        if (IsVisibleBy(other) == VisibilityStatus.Invisible || other.IsVisibleBy(this) == VisibilityStatus.Invisible
            || HasJustActed || IsForcedVisible || !IsInView())
            return VisibilitySpecial.None;

        var distance = Vector3.DistanceSquared(Transform.Position, other.Transform.Position);
        if (!IsFairlySeen(other, distance))
            return other.GetVisibilitySpecial();

        if (!HasType(VisibilityType.InvisibilitySpecial))
            return VisibilitySpecial.None;

        var radius = GetCurrentVisibilityRadius(VisibilityType.InvisibilitySpecial);
        // With radius 3, a squared distance of 8 gives Generic, while 10 gives the observer's own
        // sense.
        return distance <= radius * radius ? VisibilitySpecial.Generic : other.GetVisibilitySpecial();
    }

    private VisibilitySpecial FindSpecial(VisibilityController other)
    {
        foreach (var checker in _cachedVisibilityChecker)
        {
            // The var pattern matches any status, null included, so the call serves only for its
            // out value: a checker without an answer can still name a sense.
            if (checker.Exists() && checker.IsSeenBy(other, out var special) is var _ && special != VisibilitySpecial.None)
                return special;
        }

        foreach (var checker in other._cachedVisibilityChecker)
        {
            if (checker.Exists() && checker.CanSee(this, out var special) is var _ && special != VisibilitySpecial.None)
                return special;
        }

        return VisibilitySpecial.None;
    }

    /// <summary>In the open, or by someone close in the same grass.</summary>
    private bool IsFairlySeen(VisibilityController other, float squaredDistance)
    {
        var grass = GetConfig(VisibilityType.Grass);
        if (!grass.Exists())
            return true;

        // This is the hidden character's own radius, and the observer must stand in the same
        // grass, not just in any.
        var radius = GetCurrentVisibilityRadius(VisibilityType.Grass);
        return other.HasConfig(grass.Id) && squaredDistance <= radius * radius;
    }

    private bool IsInView()
    {
        if (!Camera.Main.Exists())
            return false;

        var place = Camera.Main.WorldToViewportPoint(Transform.Position);
        // Viewport coordinates run from 0 to 1, so both must lie between 0.015 and 0.985; a
        // character at the very edge does not count as in view.
        return place.X is >= ViewMargin and <= 1 - ViewMargin && place.Y is >= ViewMargin and <= 1 - ViewMargin;
    }

    private void ClearOldWarning()
    {
        // The counter runs on whether or not a warning is set, so one that is set late in the
        // interval lasts less than a second.
        _refreshIsBeingSeenFlagCount += Runtime.Current.Time.Delta;
        if (_refreshIsBeingSeenFlagCount < WarningSeconds)
            return;

        _refreshIsBeingSeenFlagCount = 0;
        IsBeingSeenButItShouldNot = VisibilitySpecial.None;
    }
}
