using Game.Account.Routes;
using Protos;

namespace Game.Account.RemoteActions;

/// <summary>Receives the client's report that one of its components is ready for the server's use.</summary>
[Routes("metagame.clientDependencyHandler")]
public interface IClientDependencies
{
    Task<DefaultAnswer> ClientDependencyLoaded(DependencyLoadedArgs args);
}
