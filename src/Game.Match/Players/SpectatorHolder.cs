using Game.Match.Simulation;

namespace Game.Match.Players;

/// <summary>Refers to what stands for the player of this program once he is dead.</summary>
public sealed class SpectatorHolder : NetworkBehaviourHolder<PlayerSpectatorController>
{
    /// <summary>Watches another player.</summary>
    public void ChangePlayer(bool isPrevious)
    {
        if (Behaviour.Exists())
            Behaviour.ChangePlayerClient(isPrevious);
    }
}
