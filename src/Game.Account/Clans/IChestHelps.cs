using Game.Account.Routes;
using Protos;

namespace Game.Account.Clans;

/// <summary>Lets members of a clan help each other with their chests.</summary>
[Routes("metagame.chestHelperHandler")]
public interface IChestHelps
{
    /// <summary>A member's request is new or has received help.</summary>
    static readonly Push<ChestHelpRequest> Updated = new("metagame.chestHelperHandler.requestUpdated");

    /// <summary>Several requests have received help at once.</summary>
    static readonly Push<BulkChestHelpRequest> ManyUpdated = new("metagame.chestHelperHandler.bulkRequestUpdated");

    static readonly Push<ChestHelpRequestDeletedPush> Deleted = new("metagame.chestHelperHandler.requestDeleted");

    [RefusesByCode] Task<DefaultAnswer> RequestHelp(RequestChestHelpArgs args);

    /// <summary>Returns the clan's open requests; none if the player has no clan.</summary>
    [Panics, Refreshes] Task<GetHelpRequestsAnswer> GetRequests();

    [Panics, RefusesByCode] Task<DefaultAnswer> SendHelp(DefaultArgs requestId);

    [Panics, RefusesByCode] Task<DefaultAnswer> SendHelpToAll();
}
