using System.Numerics;
using Engine.Ui;
using Game.Account.Chests;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Platform.Tweens;
using Game.Screens.Widgets;

namespace Game.Screens.Chests;

/// <summary>A slot for chests from matches, with the chest in it: <c>&lt;ChestCellView chest="{this}"/&gt;</c>.</summary>
public sealed partial class ChestCellView : Button
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial RewardPictures Pictures { get; }
    [Dependency] private static partial ChestArrivals Arrivals { get; }

    private const string Begin = "unlock", Queue = "queue_crate_tag";
    private const string Breathe = "Breathe", Jump = "Jump";

    /// <summary>Seconds by which each slot moves later than the one before, so that chests do not jump in step.</summary>
    private const float SecondsBetweenSlots = 0.35f;

    [Part] private Image _picture = null!;
    [Part] private UITween_ActionPlayer _motion = null!;

    private Derived<string>? _tag;

    [Bind] public partial MetagameChest? Chest { get; set; }

    [Bind] public bool IsEmpty => Present is not { IsNull: false };
    [Bind] public bool IsLocked => Present is { IsLocked: true } or { IsNull: false, QueueTimestamp: > 0 } && !IsUnlocking && !IsUnlocked;
    [Bind] public bool IsOnQueue => Present is { QueueTimestamp: > 0 } && Present.IsOnQueue(Now);
    [Bind] public bool IsUnlocking => Present is { UnlockTimestamp: > 0 } && Present.IsUnlocking(Now);
    [Bind] public bool IsUnlocked => Present is { UnlockTimestamp: > 0 } && Present.IsUnlocked(Now);

    [Bind] public Sprite? Picture => IsEmpty ? null : Pictures.Find(ChestModels.GetKey(Present!.Type));

    [Bind] public PanelLook? Look => IsEmpty ? EmptyLook : IsUnlocked ? UnlockedLook : IsUnlocking ? UnlockingLook : LockedLook;

    /// <summary>The whole unlocking time of a locked chest, or the time that is left while it unlocks.</summary>
    [Bind] public string TimeText => IsEmpty || IsUnlocked ? "" : IsUnlocking ? TimeTexts.PrettyStringFromSeconds(Present!.GetRemainingTime(Now)) : TimeTexts.SimplePrettyStringFromSeconds(Present!.TotalSecondsToOpen);

    /// <summary>The league in which the chest was won, which determines its content; 0 once the chest unlocks.</summary>
    [Bind] public int League => IsLocked ? Present!.League : 0;

    /// <summary>Price in gems for opening the chest at once.</summary>
    [Bind] public int Gems => IsUnlocking ? Present!.GetPrice(Now) : 0;

    /// <summary>Whether a mark suggests to ask the clan for help with the chest.</summary>
    [Bind] public bool CanAskForHelp => IsUnlocking && Caches.ClanCache.Helps.IsWorthAsking(Present!.Slot);

    /// <summary>The text of what the player can do with the locked chest; empty if there is nothing to do.</summary>
    [Bind] public string TagKey => (_tag ??= new Derived<string>(FindTag)).Value;

    [Bind] public bool CanBegin => TagKey == Begin;
    [Bind] public bool CanQueue => TagKey == Queue;

    /// <summary>Whether the tag shows that only subscribers have a queue, so that other players know it before they tap.</summary>
    [Bind] public bool IsForSubscribers => CanQueue && !Caches.SubscriptionCache.IsSubscriber;

    [Field] public PanelLook? EmptyLook { get; set; }
    [Field] public PanelLook? LockedLook { get; set; }
    [Field] public PanelLook? UnlockingLook { get; set; }
    [Field] public PanelLook? UnlockedLook { get; set; }

    private string FindTag() =>
        IsEmpty || IsUnlocked ? ""
        : Present!.IsLocked && Caches.ChestCache.CanUnlockMatchChest(Present.Slot) ? Begin
        : Present.IsLocked && Caches.ChestCache.CanEnqueueMatchChest(Present.Slot) ? Queue : "";

    /// <summary>
    /// The state of the chest in the account. <see cref="Chest"/> does not change when the chest unlocks or the account is reloaded.
    /// </summary>
    private MetagameChest? Present =>
        Chest is { Origin: ChestType.MatchChest } shown && ChestRules.Find(Caches.Account, ChestType.MatchChest, shown.Slot) is { } present && present.Type == shown.Type ? present : Chest;

    private static long Now => Caches.Clock.Now();

    protected override void Awake()
    {
        base.Awake();
        _ = new Reaction<string>(this, () => IsUnlocked ? Jump : IsUnlocking ? Breathe : "", Move);
    }

    /// <summary>Shows by a movement that the chest unlocks or can be opened.</summary>
    private void Move(string motion)
    {
        _motion.StopActions();
        _motion.Execution.ResetToRest();
        foreach (var action in _motion.Actions)
            action.Delay = (Chest?.Slot ?? 0) * SecondsBetweenSlots;

        _motion.PlayActionByName(motion);
    }

    partial void OnChestChanged()
    {
        if (Chest == null)
            return;

        SceneObject.Name = $"chest{Chest.Slot}";
        if (Arrivals.Notice(Chest))
            FlyIn();
    }

    /// <summary>Shows a newly won chest in the middle of the screen before it moves to its slot.</summary>
    private void FlyIn()
    {
        var picture = _picture.RectTransform;
        picture.LocalScale = new Vector3(0.4f);
        picture.Position = GetComponentInParent<Canvas>()!.Transform.Position;
        Tween.Sequence()
            .Append(picture.TweenScale(2.6f, 0.6f).Ease(Ease.OutBack))
            .AppendPause(0.3f)
            .Append(picture.TweenScale(1, 0.6f).Ease(Ease.InOutQuad))
            .Insert(0.9f, picture.TweenAnchoredMove(Vector2.Zero, 0.6f).Ease(Ease.InOutBack))
            .For(this);
    }
}

/// <summary>Remembers the chests whose arrival the player has seen.</summary>
internal sealed partial class ChestArrivals
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    /// <summary>Seconds of <see cref="ChestCellView"/>'s animation.</summary>
    private const float SecondsToArrive = 1.5f;

    private readonly Dictionary<int, string> _known = Caches.ChestCache.MatchChests.ToDictionary(static chest => chest.Slot, static chest => chest.Type);
    private double _arrivesAt;

    /// <summary>Whether a new chest is still on its way to its slot.</summary>
    public bool IsUnderWay => Runtime.Current.Time.Now < _arrivesAt;

    /// <returns>Whether to animate the arrival. Chests from before the start of the program are not new.</returns>
    public bool Notice(MetagameChest chest)
    {
        var isNew = chest.IsNew && _known.GetValueOrDefault(chest.Slot) != chest.Type;
        _known[chest.Slot] = chest.Type;
        if (isNew)
            _arrivesAt = Runtime.Current.Time.Now + SecondsToArrive;

        return isNew;
    }
}
