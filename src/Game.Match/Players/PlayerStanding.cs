using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Objects;

namespace Game.Match.Players;

/// <summary>Shows a player's relation to the viewer, the difference of their levels, and warnings for the local player.</summary>
internal sealed class PlayerStanding(PlayerRendererController shown, PlayerController player, HealthController? health)
{
    /// <summary>
    /// Seconds for which a warning stays after the last sighting. Viewers report it once a second, with gaps of some frames that must not hide
    /// the warning.
    /// </summary>
    private const double SecondsBetweenSights = 0.25;

    private VisibilitySpecial _warning;
    private double _seenAt;

    public PlayerSide Side { get; private set; }

    private PlayerRenderer Renderer => shown.Renderer!;

    /// <summary>Called in each frame.</summary>
    public void Refresh()
    {
        Side = Describe();
        if (Renderer.SetPlayerColors(Side))
            RefreshStats();

        var isFriend = Side is { IsSameTeam: true, IsHolder: false } && !player.IsChild;
        var isDown = health.Exists() && health.IsOnGround;
        Renderer.ActivateTeamAllyCircleColor(isFriend && !isDown && !shown.IsDead);
        Renderer.Label.SetHealIndicatorVisible(isFriend && isDown);
    }

    public void RefreshStats()
    {
        if (player.Profile is not { } profile)
            return;

        var main = shown.MainPlayer?.Behaviour;
        var localLevel = main.Exists() && main.Profile is { } own ? own.CharacterLevel : profile.CharacterLevel;
        var levels = new PlayerLevels(
            profile.CharacterLevel,
            ModifyLevel(profile.CharacterLevel, player.SceneObject),
            localLevel,
            main.Exists() ? ModifyLevel(localLevel, main.SceneObject) : localLevel,
            profile.PrestigeTitle,
            profile.CharacterUpgrade?.MaxedOut == true);
        Renderer.Label.SetupPlayerStats(player.GetLocalizedName() ?? "", levels, health.Exists() ? MathF.Max(health.MaxHealth, health.InitialMaxHealth) : 1);
        if (health.Exists())
            Renderer.Label.SetupHealthBar(health, atOnce: true);
    }

    /// <summary>Called in each frame for the local player, to warn them when they are seen while they hide.</summary>
    public void WarnOfSight(VisibilitySpecial seenBy)
    {
        var now = Runtime.Current.Time.Now;
        if (seenBy != VisibilitySpecial.None)
            _seenAt = now;

        if (seenBy != VisibilitySpecial.None || shown.IsDead || now - _seenAt > SecondsBetweenSights)
            Warn(seenBy);
    }

    /// <summary>Shows a warning above the player until the next call.</summary>
    public void Warn(VisibilitySpecial seenBy)
    {
        if (shown.IsDead)
            seenBy = VisibilitySpecial.None;

        if (_warning == seenBy)
            return;

        _warning = seenBy;
        Renderer.Label.HideWarningImage(WarningImageType.ALL);
        if (seenBy != VisibilitySpecial.None)
            Renderer.Label.ShowWarningImage(seenBy.ToWarningImage());
    }

    private PlayerSide Describe()
    {
        var main = shown.MainPlayer?.Behaviour;
        if (!main.Exists())
            return default;

        return new PlayerSide(
            IsHolder: main == player,
            IsSameTeam: GameCore.MatchReferee.Exists() && shown.Core.RefereeHolder.IsSameTeam(main.NetId, player.NetId, strongOnly: false),
            IsHolderChild: player.ParentNetId == main.NetId,
            player.IsGuard,
            player.IsBot,
            player.IsNpc,
            player.IsChild,
            player.IsGuardUnique);
    }

    private static float ModifyLevel(float level, SceneObject player)
    {
        foreach (var modifier in player.Each<ILevelModifier>())
            level = modifier.ModifyLevel(level);

        return level;
    }
}
