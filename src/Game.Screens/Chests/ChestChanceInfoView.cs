using Engine.Ui;
using Game.Metagame;
using Protos;

namespace Game.Screens.Chests;

/// <summary>What can be in a chest, and how likely that is: <c>&lt;ChestChanceInfoView chest="{Type}"/&gt;</c>.</summary>
public sealed partial class ChestChanceInfoView : UiBehaviour
{
    private const int MostInLargeLetters = 3;

    [Dependency] private static partial MetagameCacheCollection? Caches { get; }

    /// <summary>The kind of chest.</summary>
    [Bind] public partial string Chest { get; set; } = "";

    /// <summary>Where the player got the chest; 0 for where he is.</summary>
    [Bind] public partial int League { get; set; }

    /// <summary>The chance of everything, in place of what matters most.</summary>
    [Bind] public partial bool ShowsOdds { get; set; }

    [Bind]
    public IReadOnlyList<ChestChance> Contents
    {
        get
        {
            if (Chest.Length == 0 || Caches == null)
                return [];

            var info = Caches.ChestCache.GetChestPopupInfo(Chest, LeagueOfChest);
            return ShowsOdds ? ChestOdds.List(info) : ChestOdds.Summarize(info);
        }
    }

    [Bind] public bool HasFew => !IsGamble && Contents.Count <= MostInLargeLetters;
    [Bind] public bool HasMany => !IsGamble && !HasFew;

    /// <summary>One prize of several, each with its own chance.</summary>
    [Bind] public IReadOnlyList<GambleReward> Pool => Caches?.Account.Config.ChestConfig.GetGambleChestSpec(Chest, LeagueOfChest)?.RewardsPool ?? [];

    [Bind] public bool IsGamble => Pool.Count > 0;

    private int LeagueOfChest => League > 0 ? League : Caches?.PlayerCache.League ?? 1;
}

/// <summary>One thing that can be in a chest, and how likely that is: <c>&lt;ChestChanceView chance="{this}"/&gt;</c>.</summary>
public sealed partial class ChestChanceView : UiBehaviour
{
    [Bind] public partial ChestChance? Chance { get; set; }
}
