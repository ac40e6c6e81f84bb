using Game.Match.Health;

namespace Game.Match.Specials;

/// <summary>An action of a player that takes some time and can be interrupted.</summary>
public interface IInterruptible : IHealth
{
    /// <summary>Called when the player can no longer act, or when the server has refused an action that the client had already begun.</summary>
    void Interrupt();

    void IHealth.OnFall() => Interrupt();
}
