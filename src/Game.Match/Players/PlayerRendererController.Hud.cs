/*
 * Feeds the label above the player and the marks that show whose side he is on. Cooldown, skill
 * and result callbacks go to the label and do nothing without a renderer. RefreshSide stores the
 * side, which OnSkillAdded reads later, and redraws the stats when the colours call for it.
 * RefreshSide and RefreshWarning don't test the renderer themselves, so it must exist when they
 * are called.
 */
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Objects;

namespace Game.Match.Players;

/// <remarks>What stands above the player.</remarks>
public sealed partial class PlayerRendererController : IPlayer, IOnAddPrestige, IPlayerSkillCooldown, IInventory, IPlayerGameResult
{
    /// <summary>
    /// The warning now shown, kept so that RefreshWarning touches the label on a change and not on
    /// every call.
    /// </summary>
    private VisibilitySpecial _warning;

    public void OnPlayerProfileChanged(PlayerProfile profile) => RefreshStats();

    public void OnAddPrestige() => RefreshStats();

    public void SetCooldownBarPercentage(float percentage)
    {
        if (Renderer.Exists())
            Renderer.Label.SetCooldownBarPercentage(percentage);
    }

    public void StartPlayerSkillCooldown(float duration, float endValue)
    {
        if (Renderer.Exists())
            Renderer.Label.StartPlayerSkillCooldown(duration, endValue);
    }

    public void UpdatePlayerSkillCooldown(float duration, float endValue)
    {
        if (Renderer.Exists())
            Renderer.Label.UpdatePlayerSkillCooldown(duration, endValue);
    }

    public void EndPlayerSkillCooldown()
    {
        if (Renderer.Exists())
            Renderer.Label.EndPlayerSkillCooldown();
    }

    public void SetCooldownColor(Color color)
    {
        if (Renderer.Exists())
            Renderer.Label.SetPlayerSkillCooldownColor(color);
    }

    public Color GetCooldownColor() => Renderer.Exists() ? Renderer.Label.GetPlayerSkillCooldownColor() : default;

    /// <summary>The player sees what he and his team pick up.</summary>
    public void OnSkillAdded(SkillProfile? newSkill, SkillProfile? oldSkill)
    {
        // A null side matches neither pattern, so nothing is shown until the side is known.
        if (newSkill == null || !Renderer.Exists() || _player.IsNpc || _side is not ({ IsHolder: true } or { IsSameTeam: true }))
            return;

        var skills = GameCore.Config.SkillsConfig;
        if (skills.HasSkillObject(newSkill.Category, newSkill.SubCategory, newSkill.AbilityGraphId))
            Renderer.Label.AddSkillUI(skills.GetSkillObject(newSkill).GetSpriteRarity(newSkill.Rarity));
    }

    public void OnPlayerWin()
    {
        if (Renderer.Exists())
            Renderer.Label.SetPlayerUIVisible(false);
    }

    public void OnPlayerLost()
    {
    }

    private void RefreshSide()
    {
        _side = DescribeSide();
        if (Renderer!.SetPlayerColors(_side))
            RefreshStats();

        // A living, standing teammate gets the circle and a downed one the heal indicator, never
        // both. The holder and players with a parent id get neither.
        var isFriend = _side is { IsSameTeam: true, IsHolder: false } && _player.ParentNetId == 0;
        var isDown = _health.Exists() && _health.IsOnGround;
        Renderer.ActivateTeamAllyCircleColor(isFriend && !isDown && !IsDead);
        Renderer.Label.SetHealIndicatorVisible(isFriend && isDown);
    }

    private void RefreshStats()
    {
        if (!Renderer.Exists() || _player.Profile is not { } profile)
            return;

        var main = MainPlayer?.Behaviour;
        // While the main player or his profile is missing, the shown player's own level stands in,
        // so the two base levels are equal.
        var localLevel = main.Exists() && main.Profile is { } own ? own.CharacterLevel : profile.CharacterLevel;
        var levels = new PlayerLevels(
            profile.CharacterLevel,
            ModifyLevel(profile.CharacterLevel, SceneObject),
            localLevel,
            main.Exists() ? ModifyLevel(localLevel, main.SceneObject) : localLevel);
        // The larger maximum counts: 80 now and 100 initially gives 100. Without health it is 1.
        Renderer.Label.SetupPlayerStats(_player.GetLocalizedName() ?? "", levels, _health.Exists() ? MathF.Max(_health.MaxHealth, _health.InitialMaxHealth) : 1);
        if (_health.Exists())
            Renderer.Label.SetupHealthBar(_health, atOnce: true);
    }

    /// <summary>Warns a player who hides but is seen.</summary>
    private void RefreshWarning(VisibilitySpecial seenBy)
    {
        // Death counts as being unseen, so a standing warning is taken down.
        if (IsDead)
            seenBy = VisibilitySpecial.None;

        if (_warning == seenBy)
            return;

        _warning = seenBy;
        // Everything is hidden first, so that going from one warning to another doesn't leave both
        // standing.
        Renderer!.Label.HideWarningImage(WarningImageType.ALL);
        if (seenBy != VisibilitySpecial.None)
            Renderer.Label.ShowWarningImage(seenBy.ToWarningImage());
    }

    private static float ModifyLevel(float level, SceneObject player)
    {
        // Each modifier gets the level left by the one before, so their order can matter. With
        // none, the level comes back unchanged.
        foreach (var modifier in player.Each<ILevelModifier>())
            level = modifier.ModifyLevel(level);

        return level;
    }
}
