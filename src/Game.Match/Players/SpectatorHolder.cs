using Game.Match.Simulation;

namespace Game.Match.Players;

/// <summary>Holds the spectator object of the local player after death.</summary>
public sealed class SpectatorHolder : NetworkBehaviourHolder<PlayerSpectatorController>
{
    /// <summary>Asks the server for another player to watch.</summary>
    public void ChangePlayer(bool isPrevious)
    {
        if (Behaviour.Exists())
            Behaviour.ChangePlayerClient(isPrevious);
    }
}
