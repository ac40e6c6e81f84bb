using Engine.Ui;
using Game.Account.Chests;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.Widgets;

namespace Game.Screens.Chests;

/// <summary>A place for chests from matches, with the chest that lies there: <c>&lt;ChestCellView chest="{this}"/&gt;</c>.</summary>
public sealed partial class ChestCellView : Button
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial RewardPictures Pictures { get; }

    [Bind] public partial MetagameChest? Chest { get; set; }

    [Bind] public bool IsEmpty => Chest is not { IsNull: false };
    [Bind] public bool IsLocked => Chest is { IsLocked: true } or { IsNull: false, QueueTimestamp: > 0 } && !IsUnlocking && !IsUnlocked;
    [Bind] public bool IsOnQueue => Chest is { QueueTimestamp: > 0 } && Chest.IsOnQueue(Now);
    [Bind] public bool IsUnlocking => Chest is { UnlockTimestamp: > 0 } && Chest.IsUnlocking(Now);
    [Bind] public bool IsUnlocked => Chest is { UnlockTimestamp: > 0 } && Chest.IsUnlocked(Now);

    [Bind] public Sprite? Picture => IsEmpty ? null : Pictures.Find(Chest!.Type);

    [Bind] public PanelLook? Look => IsEmpty ? EmptyLook : IsUnlocked ? UnlockedLook : IsUnlocking ? UnlockingLook : LockedLook;

    /// <summary>What the unlocking takes altogether, or what is left of it.</summary>
    [Bind] public string TimeText => IsEmpty || IsUnlocked ? "" : TimeTexts.SimplePrettyStringFromSeconds(IsUnlocking ? Chest!.GetRemainingTime(Now) : Chest!.TotalSecondsToOpen);

    /// <summary>The gems that it costs not to wait.</summary>
    [Bind] public int Gems => IsUnlocking ? Chest!.GetPrice(Now) : 0;

    /// <summary>What the player can do with the chest; empty for nothing in particular.</summary>
    [Bind]
    public string TagKey =>
        IsEmpty || IsUnlocked ? ""
        : Chest!.IsLocked && Caches.ChestCache.CanUnlockMatchChest(Chest.Slot) ? "tap_to_open"
        : Chest.IsLocked && Caches.ChestCache.CanEnqueueMatchChest(Chest.Slot) ? "queue_crate_tag" : "";

    [Field] public PanelLook? EmptyLook { get; set; }
    [Field] public PanelLook? LockedLook { get; set; }
    [Field] public PanelLook? UnlockingLook { get; set; }
    [Field] public PanelLook? UnlockedLook { get; set; }

    private static long Now => Caches.Clock.Now();
}
