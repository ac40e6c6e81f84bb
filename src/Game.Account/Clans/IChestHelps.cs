using Game.Account.Routes;
using Protos;

namespace Game.Account.Clans;

/// <summary>Lets members of a clan help each other with their chests.</summary>
[Routes("metagame.chestHelperHandler")]
public interface IChestHelps
{
    /// <summary>Somebody asks for help, or has got some.</summary>
    static readonly Push<ChestHelpRequest> Updated = new("metagame.chestHelperHandler.requestUpdated");

    /// <summary>Several have got some at once.</summary>
    static readonly Push<BulkChestHelpRequest> ManyUpdated = new("metagame.chestHelperHandler.bulkRequestUpdated");

    static readonly Push<ChestHelpRequestDeletedPush> Deleted = new("metagame.chestHelperHandler.requestDeleted");

    [RefusesByCode] Task<DefaultAnswer> RequestHelp(RequestChestHelpArgs args);

    [Panics, Refreshes] Task<GetHelpRequestsAnswer> GetRequests();

    [Panics] Task<DefaultAnswer> SendHelp(DefaultArgs requestId);

    [Panics] Task<DefaultAnswer> SendHelpToAll();
}
