using Backend.Hosting;
using Protos;

namespace Backend.Clans;

/// <summary>Clans without members, in which the first players of a server find each other. Whoever comes first leads.</summary>
internal static class OpenClans
{
    private static readonly Dictionary<string, string[]> Names = new()
    {
        ["zh-CN"] = ["水獭湾", "月夜狐", "雪山猛虎", "森林守护者", "疾风猎豹", "萤火虫谷"],
        ["en"] = ["Otter Bay", "Moon Foxes", "Snow Tigers", "Fern Guard", "Storm Paws", "Firefly Glen"],
    };

    /// <summary>Founds them once for each language in which somebody looks for a clan.</summary>
    public static void Found(Visit visit, IEnumerable<string> languages)
    {
        var book = new ClanBook(visit.Transaction);
        foreach (var language in languages)
        {
            if (!Names.TryGetValue(language, out var names) || !visit.Once($"open clans:{language}"))
                continue;

            for (var i = 0; i < names.Length; i++)
                book.Add(new ClanRecord { Id = Guid.NewGuid().ToString(), Name = names[i], Language = language, AllowApplication = true, AutoApprove = true, Badge = new ClanBadge { LeftColor = i, RightColor = i + 1, Icon = i } });
        }
    }
}
