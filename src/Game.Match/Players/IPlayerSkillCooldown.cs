namespace Game.Match.Players;

/// <summary>Shows a bar above its player for a special that is active or on cooldown.</summary>
public interface IPlayerSkillCooldown
{
    /// <param name="duration">Duration in seconds.</param>
    /// <param name="endValue">The fill of the bar at the end, from 0 to 1.</param>
    /// <param name="elapsed">Seconds that have already passed.</param>
    void StartPlayerSkillCooldown(float duration, float endValue, float elapsed = 0);

    /// <summary>Changes the duration of the running bar.</summary>
    void UpdatePlayerSkillCooldown(float duration, float endValue);

    void SetCooldownBarPercentage(float percentage);

    void EndPlayerSkillCooldown();

    /// <param name="color">The colour; null for the usual one.</param>
    void SetCooldownColor(Color? color);

    Color GetCooldownColor();
}
