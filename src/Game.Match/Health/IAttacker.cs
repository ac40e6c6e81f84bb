namespace Game.Match.Health;

/// <summary>Hears of the damage that its object does to others.</summary>
public interface IAttacker
{
    void OnCauseDamage(AttackerCauseDamageData data);
}

/// <summary>Hears when its object knocks someone down or, where nobody is knocked down, kills him.</summary>
public interface IGround
{
    void GroundPlayer(SceneObject player);
}

/// <summary>Hears of the players whom its object kills.</summary>
public interface IKill
{
    /// <param name="player">The victim.</param>
    /// <param name="otherOnRedzone">The victim stood in the red zone.</param>
    void KillPlayer(SceneObject player, bool otherOnRedzone);
}
