namespace Game.Match.Players;

/// <summary>Shows a bar above its player for a special that is active or on cooldown.</summary>
public interface IPlayerSkillCooldown
{
    /// <param name="duration">Duration in seconds.</param>
    /// <param name="endValue">The fill of the bar at the end, from 0 to 1.</param>
    void StartPlayerSkillCooldown(float duration, float endValue);

    /// <inheritdoc cref="StartPlayerSkillCooldown"/>
    void UpdatePlayerSkillCooldown(float duration, float endValue);

    void SetCooldownBarPercentage(float percentage);

    void EndPlayerSkillCooldown();

    void SetCooldownColor(Color color);

    Color GetCooldownColor();
}
