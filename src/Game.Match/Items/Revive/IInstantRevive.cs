namespace Game.Match.Items;

/// <summary>Lets its wearer revive a teammate at once.</summary>
public interface IInstantRevive
{
    /// <summary>The charge from 0 to 1. The item works at 1.</summary>
    float ReadyPercentage { get; }

    /// <summary>Ticks that a complete revival takes.</summary>
    int TicksToRevive { get; }

    /// <summary>On the server, uses the charge.</summary>
    void ServerConsumeInstantRevive();
}
