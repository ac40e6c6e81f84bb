/*
 * Passes skill cooldowns, newly added skills and a won match on to the label of the player's
 * renderer. AwakeCallback finds the two components that the other methods rely on, so it has to
 * run before them. The renderer is checked anew in each call; while it is missing, the call is
 * dropped and not repeated later.
 */
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Players;

/// <summary>Shows above a player the skills that they pick up, and the remaining time of their specials.</summary>
[Shows<PlayerRendererController>]
public sealed partial class PlayerLabelController : GameBehaviour, IPlayerSkillCooldown, IInventory, IPlayerGameResult
{
    private PlayerController _player = null!;
    private PlayerRendererController _shown = null!;

    public void SetCooldownBarPercentage(float percentage)
    {
        if (_shown.Renderer.Exists())
            _shown.Renderer.Label.SetCooldownBarPercentage(percentage);
    }

    public void StartPlayerSkillCooldown(float duration, float endValue, float elapsed = 0)
    {
        if (_shown.Renderer.Exists())
            _shown.Renderer.Label.StartPlayerSkillCooldown(duration, endValue, elapsed);
    }

    public void UpdatePlayerSkillCooldown(float duration, float endValue)
    {
        if (_shown.Renderer.Exists())
            _shown.Renderer.Label.UpdatePlayerSkillCooldown(duration, endValue);
    }

    public void EndPlayerSkillCooldown()
    {
        if (_shown.Renderer.Exists())
            _shown.Renderer.Label.EndPlayerSkillCooldown();
    }

    public void SetCooldownColor(Color? color)
    {
        if (_shown.Renderer.Exists())
            _shown.Renderer.Label.SetPlayerSkillCooldownColor(color);
    }

    /// <summary>
    /// Without a renderer this gives the same default that the label returns when it has no UI.
    /// </summary>
    public Color GetCooldownColor() => _shown.Renderer.Exists() ? _shown.Renderer.Label.GetPlayerSkillCooldownColor() : default;

    /// <summary>Shows a new skill of the local player or a teammate.</summary>
    public void OnSkillAdded(SkillProfile? newSkill, SkillProfile? oldSkill)
    {
        // A null newSkill, as when a slot is only emptied, shows nothing. An opponent, being
        // neither holder nor teammate, is left out too.
        if (newSkill == null || !_shown.Renderer.Exists() || _player.IsNpc || _shown.Side is not ({ IsHolder: true } or { IsSameTeam: true }))
            return;

        var skills = GameCore.Config.SkillsConfig;
        // The config is asked first, since a skill without an object there has no picture to show.
        if (skills.HasSkillObject(newSkill.Category, newSkill.SubCategory, newSkill.AbilityGraphId))
            _shown.Renderer.Label.AddSkillUI(skills.GetSkillObject(newSkill).GetSpriteRarity(newSkill.Rarity));
    }

    public void OnPlayerWin()
    {
        // This only withdraws the wish for the label: a kill sign on display keeps it active until
        // HideKillInfo.
        if (_shown.Renderer.Exists())
            _shown.Renderer.Label.SetPlayerUIVisible(false);
    }

    /// <summary>
    /// A loss leaves the label as it is.
    /// </summary>
    public void OnPlayerLost()
    {
    }

    /// <summary>
    /// Neither result is checked for null later, so both components must be present.
    /// </summary>
    protected override void AwakeCallback()
    {
        _player = GetComponent<PlayerController>()!;
        _shown = GetComponent<PlayerRendererController>()!;
    }
}
