using Game.Account;
using Game.Account.Characters;
using Game.Account.Configuration;
using Game.Account.Routes;
using Game.Match.Bots;
using Protos;
using Thicket.Serve;

namespace Benchmarks.Match;

/// <summary>
/// Creates the bots of a match: different animals with the abilities of their level, half of them with their instinct, and two thirds with
/// an item.
/// </summary>
/// <param name="level">Counted from 0, as in matches.</param>
/// <param name="strategy">The skill of the bots.</param>
/// <param name="levelsAhead">The maximum number of levels by which half of the bots are above the others.</param>
/// <param name="items">The numbers of the items that bots may have.</param>
/// <param name="seed">The same seed gives the same bots.</param>
internal sealed class BotCast(int level, BotStrategy strategy, int levelsAhead, int[] items, int seed)
{
    public const string Name = "Cast";

    private const int Trophies = 900;
    private const int ItemLevel = 6;

    private static readonly string[] Animals = [.. BotControllerFactory.ImplBots.Order(StringComparer.Ordinal)];

    private readonly MetagameConfigCollection _config = new(LocalMetagame.Config, DateTimeOffset.UtcNow.ToUnixTimeSeconds());
    private readonly Random _random = new(seed);

    /// <summary>Returns the numbers of the items with these keys, or of all items if there are none.</summary>
    public static int[] FindItems(string[] keys)
    {
        var all = LocalMetagame.Config.ConfigItems.Items.Select(static item => item.Key).ToList();
        if (Array.Find(keys, key => !all.Contains(key)) is { } unknown)
            throw new ArgumentException($"There is no item {unknown}. Items are: {string.Join(", ", all)}");

        return [.. (keys is [] ? all : keys.AsEnumerable()).Select(key => all.IndexOf(key))];
    }

    /// <summary>Creates bots, each with another animal.</summary>
    public GetPersistentBotsAnswer Make(int count)
    {
        var animals = Animals.ToArray();
        _random.Shuffle(animals);
        return new GetPersistentBotsAnswer { Code = QuenzaCodes.Ok, Bots = { animals.Take(count).Select(Make) } };
    }

    private PersistentBot Make(string animal)
    {
        var own = level + (levelsAhead > 0 && _random.Next(2) == 0 ? 1 + _random.Next(levelsAhead) : 0);
        var account = new PlayerAccount(_config);
        CharacterRules.Earn(account, animal, tokens: 0);
        CharacterRules.Select(account, animal);
        UpgradeRules.Raise(account, animal, own + 1, 0, _random);
        if (_random.Next(2) == 0)
        {
            UpgradeRules.Get(account, animal).PrimalInstinctUnlocked = true;
            CharacterRules.EarnPrimalInstinct(account, animal, CharacterRules.GetPrimalInstinct(animal));
        }

        SpendPoints(UpgradeRules.Get(account, animal));
        var profile = new GetPlayerProfileAnswer();
        MatchProfileRules.Describe(account, profile, new DataGameMode());
        var bot = new PersistentBot
        {
            Id = $"BotId_{_random.Next(1_000_000_000)}",
            Name = Name,
            CharId = animal,
            Score = Trophies,
            Level = own,
            Strategy = strategy,
            Items = new BotProfileItems(),
            ProfileCharacterUpgrade = profile.CharacterUpgrade,
        };
        if (_random.Next(3) > 0)
            bot.Items.Items.Add(new BotProfileItem { Id = items[_random.Next(items.Length)], Level = ItemLevel });

        return bot;
    }

    private void SpendPoints(CharacterUpgrade upgrade)
    {
        foreach (var weapon in new[] { upgrade.Weapon1, upgrade.Weapon2, upgrade.Weapon3 })
        {
            while (weapon.Skills.Keys.Where(attribute => weapon.CanIncreaseAttribute(attribute, _config.CharacterUpgradeConfig)).ToArray() is { Length: > 0 } open)
                weapon.IncreaseAttribute(open[_random.Next(open.Length)], _config.CharacterUpgradeConfig);
        }
    }
}
