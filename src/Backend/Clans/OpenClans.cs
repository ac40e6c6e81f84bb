using Backend.Hosting;
using Protos;

namespace Backend.Clans;

/// <summary>Clans that the server founds without members, so that newcomers always find a place. The first member becomes the owner.</summary>
internal static class OpenClans
{
    private const int MinOpenClans = 3;
    private const int OpenClansAfterwards = 6;

    /// <summary>The number of colours, and of emblems, that every version of the game knows.</summary>
    private const int Badges = 12;

    /// <summary>Names by language, short enough to have a number appended.</summary>
    private static readonly Dictionary<string, string[]> Names = new()
    {
        ["zh-CN"] = ["水獭湾", "月夜狐", "雪山猛虎", "森林守护者", "疾风猎豹", "萤火虫谷"],
        ["en"] = ["Otter Bay", "Moon Fox", "Snow Lynx", "Fern Owls", "Storm Paw", "Fireflies"],
    };

    /// <summary>Founds clans for languages in which few clans accept players at once.</summary>
    public static void Found(Visit visit, IEnumerable<string> languages)
    {
        var (book, capacity) = (new ClanBook(visit.Transaction), visit.Account.Config.ClanConfig.ClanCapacity);
        foreach (var language in languages)
        {
            if (!Names.TryGetValue(language, out var names) || book.FindRoom([language], (int)visit.Account.Player.Data.Trophies, capacity, takesAll: true, MinOpenClans) is not { Count: < MinOpenClans and var left })
                continue;

            for (; left < OpenClansAfterwards; left++)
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
