using Backend.Hosting;
using Protos;

namespace Backend.Clans;

/// <summary>Clans without members, so that there is always room for newcomers. Whoever comes first leads.</summary>
internal static class OpenClans
{
    private const int Fewest = 3;
    private const int Enough = 6;

    /// <summary>Every version of the game knows as many colours and emblems.</summary>
    private const int Badges = 12;

    /// <summary>Short enough for a number behind them.</summary>
    private static readonly Dictionary<string, string[]> Names = new()
    {
        ["zh-CN"] = ["水獭湾", "月夜狐", "雪山猛虎", "森林守护者", "疾风猎豹", "萤火虫谷"],
        ["en"] = ["Otter Bay", "Moon Fox", "Snow Lynx", "Fern Owls", "Storm Paw", "Fireflies"],
    };

    /// <summary>Founds some where a player would hardly find a clan that takes him at once.</summary>
    public static void Found(Visit visit, IEnumerable<string> languages)
    {
        var (book, capacity) = (new ClanBook(visit.Transaction), visit.Account.Config.ClanConfig.ClanCapacity);
        foreach (var language in languages)
        {
            if (!Names.TryGetValue(language, out var names) || book.FindRoom([language], (int)visit.Account.Player.Data.Trophies, capacity, takesAll: true, Fewest) is not { Count: < Fewest and var left })
                continue;

            for (; left < Enough; left++)
            {
                var name = names[left % names.Length];
                book.Add(new ClanRecord
                {
                    Id = Guid.NewGuid().ToString(),
                    Name = book.Has(name) ? $"{name} {visit.Random.Next(2, 100)}" : name,
                    Language = language,
                    AllowApplication = true,
                    AutoApprove = true,
                    Badge = new ClanBadge { LeftColor = visit.Random.Next(Badges), RightColor = visit.Random.Next(Badges), Icon = left },
                });
            }
        }
    }
}
