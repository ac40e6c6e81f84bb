namespace Game.Match.Health;

/// <summary>Hears of the players whom its object kills.</summary>
public interface IKill
{
    /// <param name="player">The victim.</param>
    /// <param name="otherOnRedzone">The victim stood in the red zone.</param>
    void KillPlayer(SceneObject player, bool otherOnRedzone);
}
