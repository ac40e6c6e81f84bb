using System.Security.Cryptography;
using Backend.Matches;
using Game.Account.Routes;
using Protos;

namespace Backend.Teams;

/// <summary>Players who want to go into matches together; one who is alone has a team of his own.</summary>
internal sealed class Lineup(string leader, DataGameMode mode, string slotsGroup)
{
    /// <summary>Without those that are easily taken for others, as 2 for Z and 5 for S in the game's own letters.</summary>
    private const string Letters = "abcdefghjkmnpqrtuvwxy346789";

    private const int CodeLength = 8;

    private readonly List<string> _members = [leader];
    private readonly HashSet<string> _ready = [];

    /// <summary>Lets in whoever types it.</summary>
    public string Code { get; } = RandomNumberGenerator.GetString(Letters, CodeLength);

    /// <summary>Names the team to those who may not join it.</summary>
    public string PublicId { get; } = Guid.NewGuid().ToString();

    public DataGameMode Mode { get; private set; } = mode;

    /// <summary>The group of slots in which players' programs find the mode.</summary>
    public string SlotsGroup { get; private set; } = slotsGroup;

    /// <summary>The leader first, then whoever came first.</summary>
    public IReadOnlyList<string> Members => _members;

    public HashSet<string> Invited { get; } = [];

    /// <summary>Those whom the leader does not want any more. They still know the code, but may only come once he has invited them again.</summary>
    public HashSet<string> SentAway { get; } = [];

    public string Leader => _members[0];

    /// <summary>The search for a match that is under way.</summary>
    public Party? Search { get; set; }

    public bool IsFull => _members.Count + Invited.Count >= Mode.TeamSize;

    /// <summary>Nobody is left to wait for, neither a member nor somebody invited.</summary>
    public bool IsEverybodyReady => Invited.Count == 0 && _members.TrueForAll(_ready.Contains);

    public TeamMemberStatus GetStatus(string playerId) =>
        Invited.Contains(playerId) ? TeamMemberStatus.Invited
        : _ready.Contains(playerId) ? TeamMemberStatus.Ready
        : TeamMemberStatus.NotReady;

    public void Add(string playerId) => _members.Add(playerId);

    public void Remove(string playerId) => _members.Remove(playerId);

    public void SetReady(string playerId) => _ready.Add(playerId);

    public void SetNotReady(string playerId) => _ready.Remove(playerId);

    public void SetNobodyReady() => _ready.Clear();

    /// <exception cref="RequestException">There are too many for it.</exception>
    public void Choose(DataGameMode mode, string slotsGroup)
    {
        if (_members.Count + Invited.Count > mode.TeamSize)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The team is too big.");

        (Mode, SlotsGroup) = (mode, slotsGroup);
    }
}
