using System.Globalization;
using System.Numerics;
using Engine.Ui;
using Game.Account.Characters;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Events;
using Game.Screens.Widgets;

namespace Game.Screens.Hud;

/// <summary>
/// Shows the skill in one slot of an inventory, and its cooldown. The inventory is that of the player, or of the player who is being watched.
/// </summary>
public sealed partial class SkillSlotView : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial DropEvents DropEvents { get; }
    [Dependency] private partial DroppableTitles Droppables { get; }
    [Dependency] private partial RewardPictures Pictures { get; }

    private const float EmptyOpacity = 0.3f;
    private const float LockedOpacity = 0.5f;

    /// <summary>The opacity of "0/2". Its outline needs more than an empty slot's icon to stay legible.</summary>
    private const float EmptyAmountOpacity = 0.65f;

    private const float SecondsToPulse = 0.1f;
    private const float PulseScale = 1.2f;
    private const float SecondsToRob = 0.2f;
    private const float SecondsOfThief = 1;

    /// <summary>Seconds that the player must stand on another weapon before the sign for the exchange grows. It would flash up while running across.</summary>
    private const float SecondsToStay = 0.6f;

    private const float SecondsToGrow = 0.2f;

    private const int MostMedKits = 2;
    private const float ShakeDistance = 15;
    private const float ShakeStep = 0.05f;

    [Field] private Image _icon = null!;
    [Field] private Image _cooldown = null!;

    /// <summary>The rim in the colour of the rarity.</summary>
    [Field] private Image _rarity = null!;

    /// <summary>A sign for the rarity, for players who cannot tell the colours apart.</summary>
    [Field] private Image? _crest;

    /// <summary>A bright ring that becomes shorter while the skill is active.</summary>
    [Field] private Image? _running;

    /// <summary>A cross that is visible while another press cancels the skill.</summary>
    [Field] private SceneObject? _cross;

    [Field] private SceneObject? _lock;

    /// <summary>The number of charges or pieces.</summary>
    [Field] private Text? _amount;

    /// <summary>Exchanges the skill for the item on the ground below the player.</summary>
    [Field] private Button? _exchange;

    /// <summary>A hand that appears for a moment when an opponent has stolen the skill.</summary>
    [Field] private Image? _stolen;

    /// <summary>The background, and its look for an empty slot, which must not be mistaken for a skill that is ready.</summary>
    [Field] private Panel? _back;
    [Field] private PanelLook? _emptyLook;

    /// <summary>Marks an empty slot.</summary>
    [Field] private SceneObject? _empty;

    private ControlBinding? _binding;
    private PanelLook? _fullLook;
    private ScriptableEvent? _dropped;
    private GameInventoryController? _shownInventory;
    private SkillProfile? _shownSkill;
    private (int Have, int Most) _shownAmount = (-1, -1);
    private Tween _shake;
    private float _restX;
    private bool _wasReady = true;

    [Field] public InventorySlotType Slot { get; set; }

    /// <summary>Whether the player can exchange the skill for an item on the ground.</summary>
    public bool IsExchangeOffered => _exchange.Exists() && _exchange.SceneObject.ActiveSelf;

    public bool IsMedKit => Slot is InventorySlotType.FirstMedKit or InventorySlotType.SecondMedKit;

    /// <summary>Shows that the skill cannot be used now.</summary>
    public void Shake()
    {
        if (_shake.IsPlaying)
            return;

        _restX = RectTransform.AnchoredPosition.X;
        var height = RectTransform.AnchoredPosition.Y;
        _shake = Tween.Sequence()
            .Append(RectTransform.TweenAnchoredMove(new Vector2(_restX - ShakeDistance, height), ShakeStep))
            .Append(RectTransform.TweenAnchoredMove(new Vector2(_restX + ShakeDistance, height), ShakeStep * 2))
            .Append(RectTransform.TweenAnchoredMove(new Vector2(_restX, height), ShakeStep))
            .For(this);
    }

    protected override void Awake()
    {
        _binding = GetComponent<ControlBinding>();
        _fullLook = _back.Exists() ? _back.Look : null;
        if (_exchange.Exists())
            _exchange.OnClick.Add(() => MainPlayer!.InventoryHolder.ForceInventoryExchange(Slot));
    }

    protected override void Start()
    {
        _dropped = _stolen.Exists() ? DropEvents.Find(Slot) : null;
        if (_dropped.Exists())
            _dropped.OnInvoke += ShowDrop;
    }

    protected override void OnDisable() => _shake.Kill(complete: true);

    protected override void OnDestroy()
    {
        if (_dropped.Exists())
            _dropped.OnInvoke -= ShowDrop;

        base.OnDestroy();
    }

    protected override void Update()
    {
        if (MainPlayer == null || !MainPlayer.InventoryHolder.Behaviour.Exists())
            return;

        var inventory = MainPlayer.InventoryHolder.Behaviour;
        if (IsMedKit)
            Slot = inventory.GetAnySkillProfile(SkillCategory.MedKit)?.Slot ?? InventorySlotType.FirstMedKit;

        var skill = inventory.GetSkillInSlot(Slot);
        ShowSkill(skill, inventory);
        ShowTimes(skill, inventory);
        ShowAmount(skill, inventory);

        // Does not include the short lock of all weapons after each shot.
        var isLocked = skill != null && inventory.IsForbidden(Slot);
        if (_lock.Exists())
            _lock.SetActive(isLocked);
        if (_exchange.Exists())
            OfferExchange(_exchange, skill != null && inventory.InventoryPossibleExchange(Slot) && !inventory.InventoryForceExchange(Slot) && IsMeant(skill));

        var opacity = skill == null ? EmptyOpacity : isLocked ? LockedOpacity : 1;
        if (_icon.Color.A != opacity)
            _icon.Color = _icon.Color with { A = opacity };
    }

    /// <summary>Shows or hides the sign. Its key works at once.</summary>
    private static void OfferExchange(Button sign, bool isPossible)
    {
        if (sign.SceneObject.ActiveSelf == isPossible)
            return;

        sign.SceneObject.SetActive(isPossible);
        Tween.Kill(sign.RectTransform);
        sign.RectTransform.LocalScale = Vector3.Zero;
        if (isPossible)
            sign.RectTransform.TweenScale(1, SecondsToGrow).Delay(SecondsToStay).Ease(Ease.OutBack);
    }

    /// <summary>Whether the exchange is for this skill. If several items lie on the ground, only the marked one can be exchanged.</summary>
    private bool IsMeant(SkillProfile skill) => !Droppables.Meant.Exists() || Droppables.Meant.IsSkillCategory(skill.Category);

    private void ShowTimes(SkillProfile? skill, GameInventoryController inventory)
    {
        var recharge = skill == null ? 0 : Math.Clamp(inventory.GetCooldownTimePercentLeft(Slot), 0, 1);
        var left = skill == null || inventory.CheckForCharges(Slot) > 0 ? 0 : recharge;

        // While the inventory buffers inputs, a special cannot be used, even if it is ready.
        if (left == 0 && skill is { Category: SkillCategory.Special } && inventory.IsInventoryInBufferMode)
            left = 1;

        var passed = 1f;
        var isRunning = skill != null && inventory.GetMaxCharges(Slot) <= 1 && inventory.GetActiveCooldownTimePercentLeft(Slot, out passed);
        if (_running.Exists())
        {
            // With charges left, the ring shows the time until the next one.
            var isRecharging = left == 0 && recharge > 0 && inventory.GetMaxCharges(Slot) > 1;
            _running.SceneObject.SetActive(isRunning || isRecharging);
            _running.FillAmount = isRecharging ? recharge : 1 - passed;
        }

        if (_cross.Exists())
            _cross.SetActive(isRunning && skill is { IsChanneling: false, IsCancellable: true });

        _cooldown.FillAmount = isRunning ? 0 : left;
        var isReady = left == 0 && !isRunning;
        if (isReady && !_wasReady && skill != null)
            Pulse();

        _wasReady = isReady;
    }

    private void ShowDrop(ScriptableEventParams happened)
    {
        if (happened is not GameplayUIEventParams { Effect: EffectType.RaccoonSteal })
            return;

        Shake();
        Tween.Kill(_stolen!, complete: true);
        _stolen!.SceneObject.SetActive(true);
        Tween.Sequence()
            .Append(Tween.Value(0, 1, SecondsToRob, ShowThief))
            .AppendPause(SecondsOfThief - SecondsToRob)
            .Append(Tween.Value(1, 0, SecondsOfThief, ShowThief))
            .For(_stolen)
            .OnComplete(() => _stolen.SceneObject.SetActive(false));
    }

    private void ShowThief(float opacity) => _stolen!.Color = _stolen.Color with { A = opacity };

    private void Pulse()
    {
        Tween.Kill(_icon.RectTransform, complete: true);
        _icon.RectTransform.TweenScale(PulseScale, SecondsToPulse).Ease(Ease.OutSine).Loops(2, LoopMode.Yoyo);
    }

    private void ShowAmount(SkillProfile? skill, GameInventoryController inventory)
    {
        if (!_amount.Exists())
            return;

        // The place for med-kits tells also without one how many the player can carry.
        var most = IsMedKit ? MostMedKits : skill == null ? 0 : inventory.GetMaxCharges(Slot);
        var amount = most < 2 ? default : (IsMedKit ? inventory.QuantityOfHealthKit() : inventory.CheckForCharges(Slot), most);
        if (_shownAmount == amount)
            return;

        _shownAmount = amount;
        _amount.Value = amount == default ? "" : string.Create(CultureInfo.InvariantCulture, $"{amount.Item1}/{amount.Item2}");
        _amount.Color = _amount.Color with { A = skill == null ? EmptyAmountOpacity : 1 };
    }

    private void ShowSkill(SkillProfile? skill, GameInventoryController inventory)
    {
        // Compares the inventories, too: the empty slots of two players look different.
        if (ReferenceEquals(_shownInventory, inventory) && ReferenceEquals(_shownSkill, skill))
            return;

        (_shownInventory, _shownSkill, _wasReady) = (inventory, skill, true);
        _rarity.SceneObject.SetActive(skill is { Rarity: > SkillRarity.Common });
        var skills = GameCore.Config.SkillsConfig;
        if (skill != null)
            _rarity.Color = skills.GetRarityColor(skill.Rarity);

        if (_crest.Exists())
        {
            // Skill rarities have an additional value between common and rare.
            _crest.Sprite = skill == null ? null : Pictures.FindCrest((MetagameRarityType)((int)skill.Rarity - 1));
            _crest.SceneObject.SetActive(_crest.Sprite.Exists());
        }

        // A click on an empty slot reaches the match behind it. The mouse shoots there, and buys nothing by mistake.
        if (_binding.Exists())
            _binding.IsClickable = skill != null;

        if (_back.Exists())
            _back.Look = skill == null ? _emptyLook : _fullLook;
        if (_empty.Exists())
            _empty.SetActive(skill == null);

        // An empty slot shows the kind of weapon that fits into it.
        var picture = skill != null
            ? skills.GetSkillObject(skill).GetSpriteRarity(skill.Rarity)
            : skills.GetEmptyWeaponSprite(inventory.GetSupportedCategory(Slot));
        if (picture.Exists())
            _icon.Sprite = picture;
    }
}
