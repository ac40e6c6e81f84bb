using System.Security.Cryptography;
using Backend.Matches;
using Game.Account.Routes;
using Protos;

namespace Backend.Teams;

/// <summary>A team of players who enter matches together. A player alone has a team of one.</summary>
internal sealed class Lineup(string leader, DataGameMode mode, string slotsGroup)
{
    /// <summary>The characters of team codes. Those that look alike in the game's font are left out, such as 2 and Z, or 5 and S.</summary>
    private const string Letters = "abcdefghjkmnpqrtuvwxy346789";

    private const int CodeLength = 8;

    private readonly List<string> _members = [leader];
    private readonly HashSet<string> _ready = [];

    /// <summary>The code by which players can join the team.</summary>
    public string Code { get; } = RandomNumberGenerator.GetString(Letters, CodeLength);

    /// <summary>The team's id for players who may not join it.</summary>
    public string PublicId { get; } = Guid.NewGuid().ToString();

    public DataGameMode Mode { get; private set; } = mode;

    /// <summary>The slots group that contains the mode, by which clients find it.</summary>
    public string SlotsGroup { get; private set; } = slotsGroup;

    /// <summary>The leader, then the others in the order in which they joined.</summary>
    public IReadOnlyList<string> Members => _members;

    public HashSet<string> Invited { get; } = [];

    /// <summary>Players whom the leader has removed. They still know the code, but can join again only after a new invitation.</summary>
    public HashSet<string> SentAway { get; } = [];

    public string Leader => _members[0];

    /// <summary>The running search for a match; null without one.</summary>
    public Party? Search { get; set; }

    public bool IsFull => _members.Count + Invited.Count >= Mode.TeamSize;

    /// <summary>True if all members are ready and no invitation is open.</summary>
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

    /// <exception cref="RequestException">The team is too big for this mode.</exception>
    public void Choose(DataGameMode mode, string slotsGroup)
    {
        if (_members.Count + Invited.Count > mode.TeamSize)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The team is too big.");

        (Mode, SlotsGroup) = (mode, slotsGroup);
    }
}
