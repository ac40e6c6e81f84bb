using Game.Account.Routes;
using Protos;

namespace Game.Account.RemoteActions;

/// <summary>Hears that something in the player's program is ready, which the server may want to use.</summary>
[Routes("metagame.clientDependencyHandler")]
public interface IClientDependencies
{
    Task<DefaultAnswer> ClientDependencyLoaded(DependencyLoadedArgs args);
}
