using System.Collections.Frozen;
using Backend.Hosting;
using Game.Account.Players;
using Game.Account.Rewards;
using Google.Protobuf;
using Protos;

namespace Backend.Players;

/// <summary>Sends players their accounts' data, and deletes accounts.</summary>
internal sealed class AccountHandler(Visit visit) : IAccounts
{
    /// <summary>The account sections that clients may read. Those defined by the server alone are not among them.</summary>
    private static readonly FrozenSet<string> Known =
        typeof(DataPlayer).Assembly.GetTypes().Where(static type => type.IsAssignableTo(typeof(IMessage))).Select(static type => type.Name).ToFrozenSet();

    /// <summary>Sections with rewards. An empty one is sent too, because the client may show rewards that the server has not given.</summary>
    private static readonly FrozenSet<string> Earned = RewardRules.Sections.Select(static type => type.Name).ToFrozenSet();

    /// <summary>Limits deletions, because each one reads all clans and used codes. Otherwise an attacker could create accounts in bulk and delete them.</summary>
    private static readonly RateLimit Erasures = new(2, 60 * 60);

    public async Task<DefaultAnswer> ErasePlayerAccount()
    {
        visit.Limit("erasure", Erasures);
        foreach (var part in Parts<IErasure>.Make(visit))
            part.Erase();

        visit.Player.Erase();
        return new DefaultAnswer();
    }

    public async Task<AccountSections> GetSections(AccountSectionsArgs args)
    {
        var answer = new AccountSections();
        foreach (var name in args.Names.Distinct().Where(Known.Contains))
        {
            if (visit.Player.Read(name) is { } section)
                answer.Sections[name] = section;
            else if (Earned.Contains(name))
                answer.Sections[name] = ByteString.Empty;
        }

        return answer;
    }
}
