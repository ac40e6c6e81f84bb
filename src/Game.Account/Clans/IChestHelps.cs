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

    /// <summary>Says who wants help; without a clan, nobody does.</summary>
    [Panics, Refreshes] Task<GetHelpRequestsAnswer> GetRequests();

    [Panics, RefusesByCode] Task<DefaultAnswer> SendHelp(DefaultArgs requestId);

    [Panics, RefusesByCode] Task<DefaultAnswer> SendHelpToAll();
}
