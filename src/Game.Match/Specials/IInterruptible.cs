using Game.Match.Health;

namespace Game.Match.Specials;

/// <summary>Something that a player does for a while, and that can be broken off.</summary>
public interface IInterruptible : IHealth
{
    /// <summary>The player has fallen, or the server has refused what his own program had begun ahead of it.</summary>
    void Interrupt();

    void IHealth.OnFall() => Interrupt();
}
