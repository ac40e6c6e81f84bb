using Game.Account.Clans;
using Protos;

namespace Game.Metagame.Clans;

/// <summary>Reads what the server says of members of clans.</summary>
public static class ClanMemberExtensions
{
    extension(ClanMember member)
    {
        public bool IsOwner => member.Rank == MetagameClanConfig.Owner;
        public bool IsOfficer => member.Rank == MetagameClanConfig.Officer;

        /// <summary>The trophies of one of his characters.</summary>
        public int GetCharScore(string charId) => member.CharsScore.TryGetValue(charId, out var score) ? score : 0;
    }

    extension(IEnumerable<ClanMember> members)
    {
        /// <summary>The owner first, then those with the most trophies.</summary>
        public IEnumerable<ClanMember> InOrder =>
            members.OrderBy(static member => !member.IsOwner).ThenByDescending(static member => member.Score).ThenBy(static member => member.Id, StringComparer.Ordinal);
    }
}
