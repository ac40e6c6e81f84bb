namespace Game.Match.Players;

/// <summary>Shows the bar of a special that runs or recovers over its player.</summary>
public interface IPlayerSkillCooldown
{
    /// <param name="duration">Seconds.</param>
    /// <param name="endValue">How full the bar is then, from 0 to 1.</param>
    void StartPlayerSkillCooldown(float duration, float endValue);

    /// <inheritdoc cref="StartPlayerSkillCooldown"/>
    void UpdatePlayerSkillCooldown(float duration, float endValue);

    void SetCooldownBarPercentage(float percentage);

    void EndPlayerSkillCooldown();

    void SetCooldownColor(Color color);

    Color GetCooldownColor();
}
