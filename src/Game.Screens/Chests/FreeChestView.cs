using Engine.Ui;
using Game.Account.Chests;
using Game.Metagame;
using Game.Platform.Sound;
using Game.Platform.Texts;

namespace Game.Screens.Chests;

/// <summary>The free chest, or the time until the next one.</summary>
public sealed partial class FreeChestView : Button
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Bind] public PanelLook? Look => IsUnlocked ? UnlockedLook : LockedLook;

    [Field] public PanelLook? LockedLook { get; set; }
    [Field] public PanelLook? UnlockedLook { get; set; }

    [Bind] public bool IsUnlocked => Chest is { } chest && chest.IsUnlocked(Now);

    [Bind] public SoundType Sound => IsUnlocked ? SoundType.ButtonCommon : SoundType.ButtonBlocked;

    /// <summary>The number of free chests that can be opened; empty for one.</summary>
    [Bind] public string Waiting => Caches.Account.Chests.Data.FreeChests.Count(static chest => chest.UnlockTimestamp <= (ulong)Now) is > 1 and var waiting ? $"{waiting}" : "";

    /// <summary>The time until the next chest can be opened.</summary>
    [Bind] public string TimeText => Chest is { } chest && !chest.IsUnlocked(Now) ? TimeTexts.PrettyStringFromSeconds(chest.GetRemainingTime(Now)) : "";

    private static MetagameChest? Chest => Caches.ChestCache.FreeChest;
    private static long Now => Caches.Clock.Now();
}
