using Game.Account.Clans;
using Protos;

namespace Game.Metagame.Clans;

/// <summary>Reads the data of clan members.</summary>
public static class ClanMemberExtensions
{
    extension(ClanMember member)
    {
        public bool IsOwner => member.Rank == MetagameClanConfig.Owner;
        public bool IsOfficer => member.Rank == MetagameClanConfig.Officer;

        /// <summary>The trophies of one of the member's characters.</summary>
        public int GetCharScore(string charId) => member.CharsScore.TryGetValue(charId, out var score) ? score : 0;
    }

    extension(IEnumerable<ClanMember> members)
    {
        /// <summary>The owner first, then by trophies.</summary>
        public IEnumerable<ClanMember> InOrder =>
            members.OrderBy(static member => !member.IsOwner).ThenByDescending(static member => member.Score).ThenBy(static member => member.Id, StringComparer.Ordinal);
    }
}
