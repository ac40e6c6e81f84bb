namespace Game.Match.Health;

/// <summary>Observes the damage that its object deals to others.</summary>
public interface IAttacker
{
    void OnCauseDamage(AttackerCauseDamageData data);
}

/// <summary>Observes the players whom its object knocks down. Those who die at once, such as guards, count, too.</summary>
public interface IGround
{
    void GroundPlayer(SceneObject player);
}

/// <summary>Observes the players whom its object kills.</summary>
public interface IKill
{
    /// <param name="player">The victim.</param>
    /// <param name="otherOnRedzone">Whether the victim stood in the red zone.</param>
    void KillPlayer(SceneObject player, bool otherOnRedzone);
}
