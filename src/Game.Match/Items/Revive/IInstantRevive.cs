namespace Game.Match.Items;

/// <summary>Lets its wearer bring a team mate back at once.</summary>
public interface IInstantRevive
{
    /// <summary>How far it is charged, 1 when it works.</summary>
    float ReadyPercentage { get; }

    /// <summary>How long it takes from the beginning.</summary>
    int TicksToRevive { get; }

    /// <summary>On the server, uses it up.</summary>
    void ServerConsumeInstantRevive();
}
