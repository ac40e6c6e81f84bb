using System.Collections;
using System.Reflection;
using System.Text.RegularExpressions;
using Backend.Blasts;
using Backend.Collections;
using Backend.Events;
using Backend.Hosting;
using Backend.Matches;
using Backend.SagaMaps;
using Backend.Shop;
using Backend.TowerOfFortune;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Cheats;
using Game.Account.Connection;
using Game.Account.Items;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Account.Stickers;
using Game.Match.Configuration;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Protos;

namespace Game.Metagame.Tests.Connection;

public sealed partial class LiarTests : BothSidesTest
{
    private const int Days = 10;
    private const int RequestsPerDay = 400;

    private static readonly int[] Numbers = [0, 1, 2, 3, 4, 5, 10, 60, 1000, -1, -5, int.MinValue, int.MaxValue];

    /// <summary>How the names of the requests begin that can bring a player gold or gems.</summary>
    private static readonly string[] Giving = ["Apply", "Claim", "Collect", "Commit", "Exchange", "Finish", "Flip", "Multiply", "Open", "Process", "Purchase", "Send", "SetEventSeen", "Upgrade", "Watch"];

    private readonly Dice _random = new();
    private string[] _words = [];

    public LiarTests()
    {
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        foreach (var feature in (string[])["blast_enabled", "collections_enabled", "free_re_roll_chest", "paid_re_roll_chest", "tower_of_fortune_enabled"])
            Config.ConfigAbTests.Defaults[feature] = "true";
    }

    [Dependency] private static partial AssetDatabase Assets { get; }

    [Fact]
    public void Whatever_a_program_claims_nobody_gets_rich_by_it_or_loses_anything()
    {
        Login();
        var other = Look(Describe);
        var (liar, welcome) = Meet();
        for (var day = 0; day < Days; day++)
        {
            Wait(24 * 60 * 60);
            Assert.True(Wait(Task.Run(() => Lie(liar, welcome.DataPlayer.Id, other))));
        }

        Assert.Equal(other, Look(Describe));
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with
    {
        Offers = Read<OfferPlan>("offers"),
        Plans = [Read<EventPlan>("events"), Read<PromotionPlan>("promotions"), Read<PlayerBattlePass>("battle-pass"), Read<BlastPlan>("blast"), Read<AlbumPlan>("album"), Read<SagaMapPlan>("saga-map"), Read<TowerPlan>("tower")],
    };

    private static T Read<T>(string name) where T : IMessage, new() => JsonParser.Default.Parse<T>(Assets.LoadText(name));

    private static string Describe(PlayerAccount account) =>
        string.Join('\n', typeof(PlayerAccount).GetProperties().Where(static property => property.PropertyType.IsAssignableTo(typeof(ISection))).Select(property => ((ISection)property.GetValue(account)!).Message));

    /// <summary>Plays a match, and then sends random requests with arguments that are valid only by chance.</summary>
    private async Task<bool> Lie(ClientConnection liar, string id, string other)
    {
        var requests = FindRequests(liar);
        await Server.Do(transaction => Play(new Visit(transaction, transaction.Find(id)!))).ConfigureAwait(false);
        for (var i = 0; i < RequestsPerDay; i++)
        {
            var (gold, gems, account) = await Look(id).ConfigureAwait(false);
            if (i % 50 == 0)
                _words = [.. Quoted.Matches(account + other).Select(static match => match.Groups[1].Value).Distinct()];

            var (sender, method) = requests[_random.Next(requests.Length)];
            object[] args = [.. method.GetParameters().Select(parameter => Make((MessageDescriptor)parameter.ParameterType.GetProperty("Descriptor")!.GetValue(null)!))];
            try
            {
                await ((Task)method.Invoke(sender, args)!).ConfigureAwait(false);
            }
            catch (RequestException refusal)
            {
                Assert.NotEqual(QuenzaCodes.Internal, refusal.Code);
            }

            var after = await Look(id).ConfigureAwait(false);
            Assert.True(after is { Gold: >= 0, Gems: >= 0 } && (Giving.Any(method.Name.StartsWith) || (after.Gold <= gold && after.Gems <= gems)), $"{method.Name}({string.Concat(args)}) made {after.Gold}, {after.Gems} of {gold}, {gems}.");
        }

        return true;
    }

    /// <summary>Fails if an animal wears, carries or can do anything that the player has not won or bought.</summary>
    private static void CheckAnimals(PlayerAccount account)
    {
        foreach (var animal in account.Inventory.Data.Characters)
        {
            Assert.True(!animal.IsUnlocked || animal.Skins.Contains(animal.ActiveSkin), $"{animal.Id} wears skin {animal.ActiveSkin}.");
            Assert.All(animal.StickerDeck, key => Assert.True(account.Config.StickerConfig.DefaultStickerDeck.Contains(key) || StickerRules.Has(account, key), $"{animal.Id} shows {key}."));
            var items = LoadoutRules.Find(account, animal.Id)?.ItemKeys ?? [];
            Assert.True(items.Count <= animal.LoadoutSize && items.Distinct().Count() == items.Count, $"{animal.Id} carries {items} in {animal.LoadoutSize} places.");
            Assert.All(items, key => Assert.True(ItemRules.Has(account, key, animal.Id), $"{animal.Id} carries {key}."));
        }

        foreach (var upgrade in account.Inventory.Data.CharacterUpgrades)
        {
            var prizes = upgrade.Upgrades.LevelsReached.Select(level => account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel(level)?.Prize).OfType<ConfigCharUpgradePrize>().ToArray();
            foreach (var (number, weapon) in new[] { ("weapon1", upgrade.Weapon1), ("weapon2", upgrade.Weapon2), ("weapon3", upgrade.Weapon3) })
            {
                Assert.Equal(prizes.Where(prize => prize.Damage == number).Sum(static prize => prize.Amount), weapon.Damage);
                Assert.Equal(prizes.Where(prize => prize.Skill == number).Sum(static prize => prize.Amount), weapon.WeaponPointsAvailable + weapon.UsedPoints);
            }
        }
    }

    private static bool Play(Visit visit)
    {
        visit.Account.Wallet.EarnGold(1000);
        visit.Account.Wallet.EarnGems(100);
        foreach (var part in Parts<IMatchPart>.Make(visit))
            part.Leave(new PlayerExitArgs { MatchID = $"{visit.Now}", Char = visit.Account.Inventory.Data.SelectedCharId, RankPosition = 1, TeamSize = 1, ScoreDelta = 100, GoldReceived = 50, ReceiveChest = true, Kills = { new PlayerStatsKill { OtherCharID = "fox" } } });

        return true;
    }

    private static (object Sender, MethodInfo Method)[] FindRequests(ClientConnection liar) =>
    [
        .. from wire in typeof(RoutesAttribute).Assembly.GetTypes()
           let over = wire.IsNested ? null : wire.GetMethod("Over", [typeof(IRequestSender)])
           where over != null && over.ReturnType != typeof(ICheats) && over.ReturnType != typeof(IAccounts) && over.ReturnType != typeof(ILogin)
           let sender = over.Invoke(null, [liar])
           from method in over.ReturnType.GetMethods()
           where method.IsAbstract
           select (sender, method),
    ];

    private Task<(int Gold, int Gems, string Account)> Look(string id) =>
        Server.Do(transaction => transaction.Find(id)!.Account is var account ? Check(account) : default);

    private static (int Gold, int Gems, string Account) Check(PlayerAccount account)
    {
        CheckAnimals(account);
        return (account.Wallet.Gold, account.Wallet.Gems, Describe(account));
    }

    private IMessage Make(MessageDescriptor type, int depth = 0)
    {
        var message = type.Parser.ParseFrom(ByteString.Empty);
        foreach (var field in type.Fields.InDeclarationOrder().Where(field => !field.IsMap && depth < 3 && _random.Next(8) > 0))
        {
            if (!field.IsRepeated)
                field.Accessor.SetValue(message, Draw(field, depth));
            else
                for (var count = _random.Next(4); count > 0; count--)
                    ((IList)field.Accessor.GetValue(message)).Add(Draw(field, depth));
        }

        return message;
    }

    private object Draw(FieldDescriptor field, int depth)
    {
        var number = Numbers[_random.Next(Numbers.Length)];
        return field.FieldType switch
        {
            FieldType.Message => Make(field.MessageType, depth + 1),
            FieldType.String => _random.Next(10) == 0 ? new string('x', 3000) : _words[_random.Next(_words.Length)],
            FieldType.Bytes => ByteString.Empty,
            FieldType.Bool => number > 2,
            FieldType.Float => number == 0 ? float.NaN : number,
            FieldType.Double => number == 0 ? double.NaN : number,
            FieldType.UInt32 => unchecked((uint)number),
            FieldType.UInt64 => unchecked((ulong)number),
            FieldType.Int64 => (long)number,
            FieldType.Enum => Enum.ToObject(field.EnumType.ClrType, number),
            _ => number,
        };
    }

    [GeneratedRegex("\"([^\"]{0,60})\"")]
    private static partial Regex Quoted { get; }

    private sealed class Dice() : Random(1);
}
