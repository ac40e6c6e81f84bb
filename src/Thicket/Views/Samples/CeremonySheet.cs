/*
 * Prepares an account and the server's answers for one kind of reward scene, then opens either the
 * chest screen or the reward screen. The component added by Show has no state of its own: Save
 * finds the stage and the buttons in the running scene, taps through the ceremony and fills a
 * contact sheet of 16 pictures. Answers are registered before the screens open, so that a request
 * finds them.
 */
using System.Globalization;
using Engine.Rendering;
using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Rewards;
using Game.Metagame;
using Game.Metagame.Rewards;
using Game.Screens.Chests;
using Game.Screens.Collections;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Protos;

namespace Thicket.Views;

/// <summary>
/// Opens a chest, "Ceremony.chest_8", or the "piggy_bank", or packs of cards, "Ceremony.pack_3", or shows a reward of every kind, "Ceremony.rewards".
/// A picture contains moments from the start to the end.
/// </summary>
[View]
internal sealed partial class CeremonySheet : Behaviour, IView, IPictured
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial AudioSystem Audio { get; }

    [Dependency] private static partial MetagameRewardClient Given { get; }
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    private const string Prefix = "Ceremony.";
    private const string Bank = "piggy_bank", PackPrefix = "pack_";
    private const int Columns = 4, Rows = 4;
    /// <summary>
    /// FramesToReward passes before each picture of a reward, FramesBetweenRewards passes undrawn
    /// after the tap that follows it, and FramesAfterCrack separates a tap on a still closed chest
    /// from its picture.
    /// </summary>
    private const int FramesToReward = 110, FramesBetweenRewards = 23, FramesAfterCrack = 8;

    /// <summary>The frames of the pictures, counted from the start and from the tap that opens the chest.</summary>
    private static readonly int[] Chest = [18, 27, 36, 70], Burst = [12, 30, 36, 44, 56];

    /// <summary>
    /// Samples for "Ceremony.rewards", handed over in this order. The cat and the lion named here
    /// are among the animals that Show earns first, while the rhino is not and is marked as
    /// "locked".
    /// </summary>
    private static readonly Reward[] EveryKind =
    [
        new() { Category = RewardCategory.Character, Type = "rhino", TypeOrigin = "locked", Amount = 1 },
        new() { Category = RewardCategory.Character, Type = "cat", Amount = 14 },
        new() { Category = RewardCategory.Treats, Type = "panda", Amount = 5 },
        new() { Category = RewardCategory.Skin, Type = "cat", Amount = 1 },
        new() { Category = RewardCategory.Sticker, Type = "default_type2" },
        new() { Category = RewardCategory.UnlockFeature, Type = "clan", Key = "clan" },
        new() { Category = RewardCategory.PrimalInstinct, Type = CharacterRules.GetPrimalInstinct("cat"), ReceiverChar = "cat" },
        new() { Category = RewardCategory.Energy, Type = "energy", Amount = 10 },
        new() { Category = RewardCategory.PrestigeBadge, Key = "prestige_badge_4", Amount = 1 },
        new() { Category = RewardCategory.CurrencyBoost, Type = "soft", Amount = 20 },
        new() { Category = RewardCategory.Currency, Type = "hard", Amount = 25 },
        new()
        {
            Category = RewardCategory.Currency, Type = "soft", Amount = 600,
            Metadata = new RewardMetadata { Multipliers = { new MultiplierMetadata { Category = "coinrush", AmountBefore = 300, AmountAfter = 600, Multiplier = 2 } } },
        },
        new() { Category = RewardCategory.Item, Type = "cluster_bomb", ReceiverChar = "cat", TypeOrigin = "locked", Amount = 6, Rarity = 2 },
        new() { Category = RewardCategory.Item, Type = "bomb_fuel", ReceiverChar = "lion", Amount = 4, Rarity = 3 },
    ];

    public static bool Show(string name)
    {
        if (!name.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase))
            return false;

        // Loading the sounds is not awaited, so Show goes on at once.
        Audio.AddBank("ChestSounds", Assets.Load<AudioBank>("ChestSounds")!).Forget();
        var account = SampleScreens.LogIn();
        foreach (var animal in (string[])["cat", "lion", "gorilla"])
            CharacterRules.Earn(account, animal, 12);

        new SceneObject(name).AddComponent<CeremonySheet>();
        // Tested before the name is read as a type, since "rewards" would otherwise end up as the
        // type of a chest.
        if (name.EndsWith(".rewards", StringComparison.OrdinalIgnoreCase))
        {
            SampleScreens.Open<RewardViewController>(account, new RewardReveal(Given.AddRewardsToCaches(Caches, EveryKind), "sample"));
            return true;
        }

        var type = name[Prefix.Length..];
        if (type.StartsWith(PackPrefix, StringComparison.OrdinalIgnoreCase))
        {
            OpenPack(account, type[PackPrefix.Length..]);
            return true;
        }

        if (type == Bank)
        {
            // The bank's contents, 110 hard and 900 soft currency, come from this prepared answer
            // and not from the DataChest below, which carries just the type.
            var bank = new OpenPiggyBankAnswer { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 110 }, new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 900 } }, PiggyBank = new DataPiggyBank { Level = 2 } };
            Runtime.Current.Get<SampleServer>().Answer("metagame.piggyBankHandler.openPiggyBank", _ => bank);
            SampleScreens.Open<OpenChestViewController>(account, new ChestOpening(new MetagameChest(account, ChestType.PiggyBank, 0, new DataChest { Type = type }), "sample"));
            return true;
        }

        // Any remaining name is taken as a chest type without a check. The screen receives only
        // the account, so the chest has to be added before it opens.
        account.Chests.Data.MatchChests.Add(new DataChest { Type = type, League = 5, UnlockTimestamp = 1 });
        SampleScreens.Open<OpenChestViewController>(account);
        return true;
    }

    /// <summary>Opens two packs, which have more cards than fit on the table.</summary>
    private static void OpenPack(PlayerAccount account, string pack)
    {
        CollectionSamples.Furnish(account);
        // "Ceremony.pack_3" arrives here as "3", which serves as both the pack's type and its
        // rarity. Anything but a whole number from 0 up throws.
        var rarity = uint.Parse(pack, CultureInfo.InvariantCulture);
        var packs = new Reward { Category = RewardCategory.Pack, Type = pack, Amount = 2, Rarity = rarity };
        var answer = new RewardList { Rewards = { packs } };
        // Pairs of card index and stars. With 0 stars the entry becomes 30 soft currency instead
        // of a card, so (3, 0) is the currency here. The answer holds 8 rewards: the packs
        // themselves and these 7.
        foreach (var (index, stars) in ((ulong, uint)[])[(32, 5), (24, 4), (29, 1), (7, 2), (1, 1), (12, 3), (3, 0)])
        {
            var card = stars > 0 ? new Reward { Category = RewardCategory.Card, Rarity = stars, Amount = 1 } : new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 30 };
            // Each entry carries the pack's id and its own index, whether it is a card or
            // currency.
            card.Metadata = new RewardMetadata { Data = { [ProtoRewardExtension.PackIdKey] = pack, [ProtoRewardExtension.CardIndexKey] = $"{index}" } };
            answer.Rewards.Add(card);
        }

        Runtime.Current.Get<SampleServer>().Answer("metagame.collectionsHandler.processPackReward", _ => answer);
        SampleScreens.Open<RewardViewController>(account, new RewardReveal(new CollectedRewards([packs], RewardsDelta.None), "sample"));
    }

    public void Save(IRenderDevice device, string file)
    {
        var sheet = new ContactSheet(Columns, Rows);
        // Without a stage that holds a chest, the sheet is filled by the reward loop below alone.
        if (Runtime.Current.Scenes.FindFirst<ChestStage>() is { HasChest: true })
        {
            sheet.Follow(device, Chest);
            Tap();

            // Some chests need more than one tap.
            while (Runtime.Current.Scenes.FindFirst<ChestStage>()!.HasChest && !sheet.IsFull)
            {
                // Each further tap costs one picture. The IsFull check ends the loop even if the
                // chest stays closed.
                sheet.Follow(device, FramesAfterCrack);
                Tap();
            }

            // A chest that opens at the first tap has used 4 pictures by now and takes 5 here,
            // which leaves 7 of the 16 for rewards.
            sheet.Follow(device, Burst);
        }

        while (!sheet.IsFull)
        {
            // Each round takes one picture and then taps, so the loop ends after as many rounds as
            // there are free places, even if the ceremony is over sooner.
            sheet.Follow(device, FramesToReward);
            Tap();
            for (var frame = 0; frame < FramesBetweenRewards; frame++)
                ContactSheet.Pass(device, isDrawn: false);
        }

        sheet.Save(file);
    }

    private static void Tap()
    {
        // Buttons are found by the name of their scene object, "screen". If there is none, the tap
        // does nothing.
        foreach (var screen in Runtime.Current.Scenes.FindAll<Button>().Where(static button => button.SceneObject.Name == "screen"))
            screen.Click();
    }
}
