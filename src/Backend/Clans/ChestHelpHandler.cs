/*
 * Keeps at most one help request per member in the clan's record and lets the others shorten that
 * member's chest timer. The HelpRecord holds the id and the helpers, while the chest itself is
 * described by ActiveChestHelpRequest in the asking player's account; Describe joins the two.
 * Sending help checks IsEligible, changes both accounts through Help, saves the clan and then
 * pushes the new state to the members. PastHelp remembers the helpers of a player who left a clan,
 * so that they still count if the player asks again for the same slot.
 */
using Backend.Hosting;
using Backend.Storage;
using Game.Account;
using Game.Account.Chests;
using Game.Account.Clans;
using Game.Account.Routes;
using Protos;

namespace Backend.Clans;

/// <summary>Lets clan members shorten each other's chest timers.</summary>
internal sealed class ChestHelpHandler(Visit visit) : IChestHelps
{
    private readonly ClanBook _book = new(visit.Transaction);

    private string Me => visit.Player.Id;

    private Section<PastHelp> Past => visit.Account.Get<PastHelp>();

    /// <summary>
    /// For actions that make no sense without a clan. Reading and tidying call FindOf instead and
    /// accept that there is none.
    /// </summary>
    private ClanRecord Own => _book.FindOf(visit.Player) ?? throw new RequestException(QuenzaCodes.PreconditionFailed, "The player has no clan.");

    public async Task<DefaultAnswer> RequestHelp(RequestChestHelpArgs args)
    {
        // Looked up first, so that a player without a clan is refused before Ask changes the
        // account.
        var clan = Own;
        ChestHelpRules.Ask(visit.Account, args.Slot, visit.Now);
        // An earlier request of the player gives way to the new one.
        Remove(clan, Me);
        var past = Past.Data;
        // Helpers from a former clan are carried over if the slot is the same. If two had helped
        // there, the request starts with two helpers, who count towards the limit and cannot help
        // again.
        var help = new HelpRecord { Id = Guid.NewGuid().ToString(), PlayerId = Me, Helpers = { past.Slot == args.Slot ? past.Helpers : [] } };
        clan.Helps.Add(help);
        _book.Save(clan);
        // Tell reads the player's ActiveChestHelpRequest, so it has to come after Ask.
        Tell(clan, help);
        new ClanChat(visit.Transaction).Say(clan.Id, new ChatMessage { Type = ChatMessageType.SystemMessageAskedForHelp, Timestamp = visit.Now, Requestor = ClanChat.Describe(visit.Player) });
        return new DefaultAnswer();
    }

    public async Task<GetHelpRequestsAnswer> GetRequests()
    {
        var answer = new GetHelpRequestsAnswer();
        // A player without a clan gets an empty list instead of an error.
        foreach (var help in _book.FindOf(visit.Player)?.Helps ?? [])
        {
            if (Describe(help) is not { } request)
                continue;

            answer.Requests.Add(For(Me, help, request));
        }

        return answer;
    }

    public async Task<DefaultAnswer> SendHelp(DefaultArgs requestId)
    {
        var clan = Own;
        // An unknown id, for example of a request withdrawn in the meantime, gets the same refusal
        // as one that the player may not help with.
        if (clan.Helps.FirstOrDefault(help => help.Id == requestId.Parameter) is not { } help || !IsEligible(help))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The player cannot help with this chest.");

        Help(clan, help);
        _book.Save(clan);
        Tell(clan, help);
        return new DefaultAnswer();
    }

    /// <summary>Tells the clan that the player's chest unlocks sooner for another reason than help.</summary>
    public void TellSooner()
    {
        // Nothing is sent if the player has no clan or has not asked for help.
        if (_book.FindOf(visit.Player) is { } clan && clan.Helps.FirstOrDefault(help => help.PlayerId == Me) is { } help)
            Tell(clan, help);
    }

    public async Task<DefaultAnswer> SendHelpToAll()
    {
        var clan = Own;
        // The selection is fixed in an array because Help adds this player to the helpers, after
        // which IsEligible would be false for the same requests.
        HelpRecord[] eligible = [.. clan.Helps.Where(IsEligible)];
        if (eligible.Length == 0)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "Nobody needs help any more.");

        foreach (var help in eligible)
            Help(clan, help);

        _book.Save(clan);
        // Built after all helps are given, so the requests show the final state. Finish is used
        // because the last help may have unlocked a chest, for which the other Describe returns
        // null.
        var news = eligible.Select(help => (Help: help, Request: Finish(help))).ToArray();
        foreach (var member in clan.Members)
            visit.Transaction.Send(member.PlayerId, IChestHelps.ManyUpdated, new BulkChestHelpRequest { Requests = { news.Select(one => For(member.PlayerId, one.Help, one.Request)) } });

        return new DefaultAnswer();
    }

    /// <summary>Withdraws the player's request when its chest is no longer being unlocked.</summary>
    public void Tidy()
    {
        // Comparing with true also covers a slot whose chest is gone, where the result is null.
        // The remembered helpers are then of no more use.
        if (Past.Data.Helpers.Count > 0 && ChestRules.Find(visit.Account, ChestType.MatchChest, Past.Data.Slot)?.IsUnlocking(visit.Now) != true)
            Past.Replace(null);

        // A request that is still active stays. The clan is saved only if Remove found something
        // to take out.
        if (visit.Account.Player.Data.ActiveChestHelpRequest != null || _book.FindOf(visit.Player) is not { } clan || !Remove(clan, Me))
            return;

        _book.Save(clan);
    }

    /// <summary>Removes a leaving member's request from the clan. The caller saves the clan.</summary>
    public void Leave(ClanRecord clan, Participant player)
    {
        // Has to happen before Remove, which takes the helpers out of the clan together with the
        // request.
        if (player.Account.Player.Data.ActiveChestHelpRequest is { } wish && clan.Helps.FirstOrDefault(help => help.PlayerId == player.Id) is { } help)
            player.Account.Get<PastHelp>().Replace(new PastHelp { Slot = wish.Slot, Helpers = { help.Helpers } });

        Remove(clan, player.Id);
    }

    /// <summary>Removes a member's request from the clan. The caller saves the clan.</summary>
    /// <returns>False if the member had no request.</returns>
    private bool Remove(ClanRecord clan, string playerId)
    {
        if (clan.Helps.FirstOrDefault(help => help.PlayerId == playerId) is not { } help)
            return false;

        clan.Helps.Remove(help);
        // The push goes to all members, including the one whose request it was.
        foreach (var member in clan.Members)
            visit.Transaction.Send(member.PlayerId, IChestHelps.Deleted, new ChestHelpRequestDeletedPush { RequestId = help.Id });

        return true;
    }

    /// <summary>
    /// Nobody helps themselves or helps twice, the chest must still be locked, and the helpers must
    /// be fewer than the limit for its type: with a limit of 5, the fifth helper is accepted and a
    /// sixth is not.
    /// </summary>
    private bool IsEligible(HelpRecord help) =>
        help.PlayerId != Me && !help.Helpers.Contains(Me) && Describe(help) is { } request && help.Helpers.Count < visit.Account.Config.ClanConfig.GetMaxHelps(request.ChestType);

    private void Help(ClanRecord clan, HelpRecord help)
    {
        // The chest type is read before Receive shortens the timer, since Describe returns null
        // once the chest has unlocked. Callers must have checked IsEligible.
        ChestHelpRules.Give(visit.Account, Describe(help)!.ChestType, visit.Now);
        ChestHelpRules.Receive(visit.Find(help.PlayerId)!.Account, visit.Now);
        help.Helpers.Add(Me);
        var self = clan.FindMember(Me)!;
        // Precedes the weekly count, so that the help is added to the current week.
        self.BeginWeek(visit.Now);
        self.Helps++;
        self.HelpsInWeek++;
    }

    /// <summary>A request as clients see it; null if its chest has already unlocked.</summary>
    private ChestHelpRequest? Describe(HelpRecord help) => visit.Find(help.PlayerId) is { } player && ChestHelpRules.FindOwn(player.Account, visit.Now) != null ? Describe(help, player) : null;

    /// <summary>A request as clients see it, also if the latest help has unlocked its chest.</summary>
    private ChestHelpRequest Finish(HelpRecord help) => Describe(help, visit.Find(help.PlayerId)!);

    private static ChestHelpRequest Describe(HelpRecord help, Participant player)
    {
        // Works on a copy, because the id and the number of helpers set below are meant for the
        // answer and must not end up in the player's account.
        var request = player.Account.Player.Data.ActiveChestHelpRequest.Clone();
        (request.Id, request.HelpsReceived) = (help.Id, help.Helpers.Count);
        return request;
    }

    private void Tell(ClanRecord clan, HelpRecord help)
    {
        // Built once for the whole clan; For then adapts a copy to each member.
        var news = Finish(help);
        foreach (var member in clan.Members)
            visit.Transaction.Send(member.PlayerId, IChestHelps.Updated, For(member.PlayerId, help, news));
    }

    /// <summary>The request as a member sees it. For the player who asked, it counts only helps
    /// from this clan: helps from an earlier clan are already subtracted from the timer.</summary>
    private ChestHelpRequest For(string memberId, HelpRecord help, ChestHelpRequest request) => new(request)
    {
        Helped = help.Helpers.Contains(memberId),
        HelpsReceived = request.PlayerId == memberId ? visit.Find(memberId)!.Account.Player.Data.ActiveChestHelpRequest.HelpsReceived : request.HelpsReceived,
    };
}
