/*
 * Handles the calling player's friend actions: its request methods check the rules, change the
 * rows through FriendBook and push news to the other player. A refusal is a RequestException whose
 * code tells the client the kind of obstacle. Apart from these requests, Move and Show react to
 * the player's presence, and Erase ends all friendships. FriendBook works in the visit's
 * transaction and ignores expired requests, so a request that is too old counts as missing here.
 */
using Backend.Hosting;
using Backend.Players;
using Backend.Storage;
using Game.Account.Friends;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Backend.Friends;

/// <summary>Manages friends and friend requests, and tells friends about each other's status.</summary>
internal sealed class FriendHandler(Visit visit) : IFriends, IPresencePart, IErasure
{
    /// <summary>After being declined, a player can send the next request to the same player only after this time.</summary>
    private const int SecondsToRest = 24 * 60 * 60;

    /// <summary>Limits requests from new accounts of one address to the same
    /// player, so that they do not fill the list and keep friends out.</summary>
    private static readonly RateLimit SameRequest = new(2, SecondsToRest);

    private readonly FriendBook _book = new(visit.Transaction);

    private string Me => visit.Player.Id;

    /// <summary>
    /// Taken from the caller's configuration, but also applied to the other player's lists.
    /// </summary>
    private MetagameRelationshipConfig Limits => visit.Account.Config.RelationshipConfig;

    public async Task<GetRelationshipsResponse> GetRelationships(GetRelationshipsArgs args) => new()
    {
        Friends = { Describe(_book.FindFriends(Me)) },
        ReceivedFriendshipRequests = { Describe(_book.FindReceived(Me)) },
        SentFriendshipRequests = { Describe(_book.FindSent(Me)) },
    };

    public async Task<DefaultAnswer> CreateFriendRequest(CreateFriendRequestArgs args)
    {
        var other = Find(args.RequesteeId) ?? throw new RequestException(QuenzaCodes.NotFound, "friend id does not exist");
        if (other.Id == Me)
            throw new RequestException(QuenzaCodes.NotFound, "nobody is his own friend");

        if (_book.AreFriends(Me, other.Id))
            throw new RequestException(QuenzaCodes.Conflict, "friend relationship already exists");

        // A pending request blocks another until it expires. A declined one blocks for a day
        // counted from sending, not from the refusal: sent at 1,000 and declined at 50,000, it
        // allows the next at 87,400.
        if (_book.FindRequest(Me, other.Id) is { } earlier && (!earlier.IsDeclined || visit.Now < earlier.SentAt + SecondsToRest))
            throw earlier.IsDeclined ? Refuse("found recent friend request") : new RequestException(QuenzaCodes.Conflict, "friend request already exists");

        // A request that the caller has declined does not stop the caller from asking in turn.
        if (_book.FindRequest(other.Id, Me) is { IsDeclined: false })
            throw new RequestException(QuenzaCodes.Conflict, "friend request already received");

        if (_book.CountFriends(Me) >= Limits.MaxRelationships || _book.FindSent(Me).Count >= Limits.MaxRelationships)
            throw Refuse("exceeded relationships limit");

        // Only a full list gets as far as the deletion, which makes room for exactly one request
        // or fails.
        if (_book.FindReceived(other.Id).Count >= Limits.MaxReceivedRequests && !_book.DropOneOfCrowd(other.Id))
            throw Refuse("exceeded received requests limit");

        // The key names the recipient, so each one is counted separately. Attempts refused above
        // do not reach this limit.
        visit.Limit($"friend request to {other.Id}", SameRequest);

        _book.AddRequest(Me, other.Id);
        other.Send(IFriends.Requested, new FriendRequestPush { Requestor = Describe(visit.Player) });
        return new DefaultAnswer();
    }

    public async Task<FriendAcceptResponse> AcceptFriendRequest(AcceptFriendRequestArgs args)
    {
        if (_book.AreFriends(Me, args.RequestorId))
            throw new RequestException(QuenzaCodes.Conflict, "friend relationship already exists");

        // Declined and expired requests, and requestors who cannot be found, all get the same
        // answer.
        if (_book.FindRequest(args.RequestorId, Me) is not { IsDeclined: false } || visit.Find(args.RequestorId) is not { } requestor)
            throw new RequestException(QuenzaCodes.NotFound, "friend request does not exist");

        // Both players may have gained friends since the request was sent, so both are counted
        // now. With a limit of 50, a player with 49 can still accept.
        if (_book.CountFriends(requestor.Id) >= Limits.MaxRelationships)
            throw Refuse("requestor precondition failed: exceeded relationships limit");

        if (_book.CountFriends(Me) >= Limits.MaxRelationships)
            throw Refuse("exceeded relationships limit");

        // Also removes a request in the opposite direction, and stores the friendship once for
        // each side.
        _book.Befriend(Me, requestor.Id);
        requestor.Send(IFriends.Accepted, new FriendAcceptPush { Acceptor = Describe(visit.Player) });
        return new FriendAcceptResponse { Requestor = Describe(requestor) };
    }

    public async Task<DefaultAnswer> DeclineRelationship(DeclineFriendRequestArgs args)
    {
        // The row stays, marked as declined, because CreateFriendRequest needs its time for the
        // waiting period. The requestor gets no message.
        _book.Decline(args.RequestorId, Me);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> DeleteRelationship(DeleteRelationshipArgs args)
    {
        // Must come before Part, which deletes the row that this check reads.
        if (_book.AreFriends(Me, args.RequesteeId))
            TellOfEnd(args.RequesteeId);

        _book.Part(Me, args.RequesteeId);
        return new DefaultAnswer();
    }

    /// <summary>Stores the time when the player goes offline, which friends see.</summary>
    public void Move()
    {
        if (visit.Shared<Presence>().Find(Me) != OnlineStatus.Offline)
            return;

        // Despite the field's name, this is the time of leaving.
        visit.Account.Get<PlayerRecord>().Data.LastLogin = visit.Now;
        visit.Account.Get<PlayerRecord>().Touch();
    }

    public void Show()
    {
        var friends = _book.FindFriends(Me).Where(friend => visit.Shared<Presence>().Find(friend) != OnlineStatus.Offline).ToArray();
        if (friends.Length == 0)
            return;

        var profile = Describe(visit.Player);
        foreach (var friend in friends)
            visit.Transaction.Send(friend, IFriends.StatusUpdated, profile);
    }

    public void Erase()
    {
        // Friends are told first, since Remove deletes the list of whom to tell.
        foreach (var friend in _book.FindFriends(Me))
            TellOfEnd(friend);

        _book.Remove(Me);
    }

    /// <summary>
    /// The recipient gets the id of the player who left, not its own.
    /// </summary>
    private void TellOfEnd(string friend) => visit.Transaction.Send(friend, IFriends.Parted, new DeleteRelationshipArgs { RequesteeId = Me });

    private static RequestException Refuse(string reason) => new(QuenzaCodes.PreconditionFailed, reason);

    private Participant? Find(string id) =>
        PlayerIds.IsValidDisplayablePlayerID(id) ? visit.Transaction.FindByShortId(id) : visit.Find(id);

    /// <summary>
    /// Ids without a player are dropped, so the result can be shorter than the stored list.
    /// </summary>
    private IEnumerable<FriendProfile> Describe(IEnumerable<string> playerIds) => playerIds.Select(visit.Find).OfType<Participant>().Select(Describe);

    private FriendProfile Describe(Participant player) => PlayerSummary.DescribeFriend(visit.Transaction, player);
}
