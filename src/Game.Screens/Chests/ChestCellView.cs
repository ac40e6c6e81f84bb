using System.Numerics;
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
    [Dependency] private static partial ChestArrivals Arrivals { get; }

    private const string Begin = "unlock", Queue = "queue_crate_tag";

    [Part] private Image _picture = null!;

    /// <summary>Where the picture belongs.</summary>
    [Field] private Vector2 _place;

    private Derived<string>? _tag;

    [Bind] public partial MetagameChest? Chest { get; set; }

    [Bind] public bool IsEmpty => Present is not { IsNull: false };
    [Bind] public bool IsLocked => Present is { IsLocked: true } or { IsNull: false, QueueTimestamp: > 0 } && !IsUnlocking && !IsUnlocked;
    [Bind] public bool IsOnQueue => Present is { QueueTimestamp: > 0 } && Present.IsOnQueue(Now);
    [Bind] public bool IsUnlocking => Present is { UnlockTimestamp: > 0 } && Present.IsUnlocking(Now);
    [Bind] public bool IsUnlocked => Present is { UnlockTimestamp: > 0 } && Present.IsUnlocked(Now);

    [Bind] public Sprite? Picture => IsEmpty ? null : Pictures.Find(ChestModels.GetKey(Present!.Type));

    [Bind] public PanelLook? Look => IsEmpty ? EmptyLook : IsUnlocked ? UnlockedLook : IsUnlocking ? UnlockingLook : LockedLook;

    /// <summary>What the unlocking takes altogether, or what is left of it.</summary>
    [Bind] public string TimeText => IsEmpty || IsUnlocked ? "" : IsUnlocking ? TimeTexts.PrettyStringFromSeconds(Present!.GetRemainingTime(Now)) : TimeTexts.SimplePrettyStringFromSeconds(Present!.TotalSecondsToOpen);

    /// <summary>Where the chest was won, which says how good it is; nothing once it unlocks.</summary>
    [Bind] public int League => IsLocked ? Present!.League : 0;

    /// <summary>The gems that it costs not to wait.</summary>
    [Bind] public int Gems => IsUnlocking ? Present!.GetPrice(Now) : 0;

    /// <summary>The player's clan could help.</summary>
    [Bind] public bool CanAskForHelp => IsUnlocking && Caches.ClanCache.Helps.CanAsk(Present!.Slot);

    /// <summary>What the player can do with the chest; empty for nothing in particular.</summary>
    [Bind] public string TagKey => (_tag ??= new Derived<string>(FindTag)).Value;

    [Bind] public bool CanBegin => TagKey == Begin;
    [Bind] public bool CanQueue => TagKey == Queue;

    /// <summary>Only subscribers have a queue, and others should know that before they tap.</summary>
    [Bind] public bool IsForSubscribers => CanQueue && !Caches.SubscriptionCache.IsSubscriber;

    [Field] public PanelLook? EmptyLook { get; set; }
    [Field] public PanelLook? LockedLook { get; set; }
    [Field] public PanelLook? UnlockingLook { get; set; }
    [Field] public PanelLook? UnlockedLook { get; set; }

    private string FindTag() =>
        IsEmpty || IsUnlocked ? ""
        : Present!.IsLocked && Caches.ChestCache.CanUnlockMatchChest(Present.Slot) ? Begin
        : Present.IsLocked && Caches.ChestCache.CanEnqueueMatchChest(Present.Slot) ? Queue : "";

    /// <summary>A chest unlocks without becoming another one: whoever looks at it follows the account, which may have come anew from the server.</summary>
    private MetagameChest? Present =>
        Chest is { Origin: ChestType.MatchChest } shown && ChestRules.Find(Caches.Account, ChestType.MatchChest, shown.Slot) is { } present && present.Type == shown.Type ? present : Chest;

    private static long Now => Caches.Clock.Now();

    partial void OnChestChanged()
    {
        if (Chest == null)
            return;

        SceneObject.Name = $"chest{Chest.Slot}";
        if (Arrivals.Notice(Chest))
            FlyIn();
    }

    /// <summary>A chest that was just won shows itself before it goes to its place.</summary>
    private void FlyIn()
    {
        var picture = _picture.RectTransform;
        picture.LocalScale = new Vector3(0.4f);
        picture.Position = GetComponentInParent<Canvas>()!.Transform.Position;
        Tween.Sequence()
            .Append(picture.TweenScale(2.6f, 0.6f).Ease(Ease.OutBack))
            .AppendPause(0.3f)
            .Append(picture.TweenScale(1, 0.6f).Ease(Ease.InOutQuad))
            .Insert(0.9f, picture.TweenAnchoredMove(_place, 0.6f).Ease(Ease.InOutBack))
            .For(this);
    }
}

/// <summary>Remembers which chests the player has seen come.</summary>
internal sealed partial class ChestArrivals
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    private readonly Dictionary<int, string> _known = Caches.ChestCache.MatchChests.ToDictionary(static chest => chest.Slot, static chest => chest.Type);

    /// <returns>Whether the player sees it for the first time. What was there when he came to the game is nothing new.</returns>
    public bool Notice(MetagameChest chest)
    {
        var isNew = chest.IsNew && _known.GetValueOrDefault(chest.Slot) != chest.Type;
        _known[chest.Slot] = chest.Type;
        return isNew;
    }
}
