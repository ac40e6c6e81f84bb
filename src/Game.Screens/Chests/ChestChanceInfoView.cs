using Engine.Ui;
using Game.Account.Chests;
using Game.Metagame;
using Protos;

namespace Game.Screens.Chests;

/// <summary>The possible contents of a chest, with their chances: <c>&lt;ChestChanceInfoView chest="{Type}"/&gt;</c>.</summary>
public sealed partial class ChestChanceInfoView : UiBehaviour
{
    private const int MostInLargeLetters = 3;

    [Dependency] private static partial MetagameCacheCollection? Caches { get; }

    /// <summary>The type of the chest.</summary>
    [Bind] public partial string Chest { get; set; } = "";

    /// <summary>The league in which the player got the chest; 0 for the player's present league.</summary>
    [Bind] public partial int League { get; set; }

    [Bind] public partial ChestType Origin { get; set; } = ChestType.ShopChest;

    /// <summary>Whether to list all chances, in place of a summary.</summary>
    [Bind] public partial bool ShowsOdds { get; set; }

    [Bind]
    public IReadOnlyList<ChestChance> Contents
    {
        get
        {
            if (Chest.Length == 0 || Caches == null)
                return [];

            var info = Caches.ChestCache.GetChestPopupInfo(Chest, LeagueOfChest, Origin);
            return ShowsOdds ? ChestOdds.List(info) : ChestOdds.Summarize(info);
        }
    }

    [Bind] public bool HasFew => !IsGamble && Contents.Count <= MostInLargeLetters;
    [Bind] public bool HasMany => !IsGamble && !HasFew;

    /// <summary>The possible prizes of a chest that holds exactly one, each with its own chance.</summary>
    [Bind] public IReadOnlyList<GambleReward> Pool => Caches?.Account.Config.ChestConfig.GetGambleChestSpec(Chest, LeagueOfChest)?.RewardsPool ?? [];

    [Bind] public bool IsGamble => Pool.Count > 0;

    private int LeagueOfChest => League > 0 ? League : Caches?.PlayerCache.League ?? 1;
}

/// <summary>One possible content of a chest, with its chance: <c>&lt;ChestChanceView chance="{this}"/&gt;</c>.</summary>
public sealed partial class ChestChanceView : UiBehaviour
{
    [Bind] public partial ChestChance? Chance { get; set; }
}
