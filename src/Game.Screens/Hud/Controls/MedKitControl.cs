using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Screens.Hud;

/// <summary>
/// Uses a med-kit, or buys one where the match sells them: the first tap asks, the second one buys, and a third one uses it on arrival.
/// </summary>
public sealed partial class MedKitControl : SkillControl
{
    [Dependency] private partial GameCore? Core { get; }

    private const float SecondsToConfirm = 2;

    /// <summary>Seconds for which a tap without a med-kit is remembered: a med-kit that is picked up within this time is used at once.</summary>
    private const float SecondsToArrive = 2;

    /// <summary>Seconds after the use of a med-kit in which taps do not count as a wish for another one: players in need tap on and on.</summary>
    private const float SecondsOfHaste = 1.5f;

    /// <summary>How long the price is fully opaque, at the beginning and after each tap.</summary>
    private const float SecondsOfFirstFocus = 7;
    private const float SecondsOfFocus = 5;
    private const float RestingOpacity = 0.6f;

    [Field] private ConsumablesPurchaseTooltipView _tooltip = null!;

    private ConsumablesPurchaseController? _shop;
    private Routine? _confirmation;
    private double _focusEnds;
    private double _hopeEnds;
    private double _hasteEnds;
    private bool _isSoldOut;
    private bool _isProcessing;

    /// <summary>Whether a bought med-kit has not been used yet. It may still be on its way.</summary>
    private bool _isOrdered;

    private bool _usesOnArrival;

    /// <summary>Whether the next tap buys.</summary>
    private bool IsAsking => _tooltip.State == PurchaseTooltipState.TapConfirm;

    private bool HasMedKit => MainPlayer!.InventoryHolder.Behaviour is var inventory && inventory.Exists() && inventory.GetAnySkillProfile(SkillCategory.MedKit) != null;

    private bool IsHurt => MainPlayer!.Behaviour is var player && player.Exists() && player.GetComponent<HealthController>() is { IsFullHp: false };

    [MemberNotNullWhen(true, nameof(_shop))]
    private bool IsAllowed => !_isSoldOut && !_isProcessing && _shop.Exists() && _shop.IsMedKitPurchaseAllowed();

    protected override void Start()
    {
        base.Start();
        MainPlayer?.AddStartHandler(FindShop);
        if (MainPlayer != null)
            MainPlayer.InventoryHolder.OnAddOrUseMedKit += OnAddOrUseMedKit;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        LeaveShop();
        MainPlayer?.RemoveStartHandler(FindShop);
        if (MainPlayer != null)
            MainPlayer.InventoryHolder.OnAddOrUseMedKit -= OnAddOrUseMedKit;
    }

    protected override void Update() => _tooltip.SetAlpha(Runtime.Current.Time.Now < _focusEnds ? 1 : RestingOpacity);

    protected override void Hold(GameInventoryController inventory)
    {
    }

    protected override void Release(GameInventoryController inventory, Vector2 direction, bool isCancelled) => Tap(inventory);

    protected override void Tap(GameInventoryController inventory)
    {
        Focus(SecondsOfFocus);
        if (!HasMedKit && Runtime.Current.Time.Now < _hasteEnds)
            return;

        if (inventory.GetAnySkillProfile(SkillCategory.MedKit) is { Slot: var slot })
        {
            (_isOrdered, _usesOnArrival, _hopeEnds) = (false, false, 0);
            Input.UsePotionInput(slot);
        }
        else if (_isOrdered)
        {
            _usesOnArrival = true;
        }
        else if (_isProcessing)
        {
            Tell("wait_a_moment", () => _isProcessing);
        }
        else if (!IsAllowed)
        {
            _hopeEnds = Runtime.Current.Time.Now + SecondsToArrive;
            Refuse("gameplay_message_no_health_kit", () => !IsAllowed && !HasMedKit);
        }
        else if (!_shop.CanBeHealed)
        {
            Refuse();
        }
        else if (!IsHurt)
        {
            // No purchase without an injury: a key is easily pressed by accident, and med-kits cost gems.
            Refuse("gameplay_message_not_hurt", () => !IsHurt);
        }
        else if (IsAsking)
        {
            (_isProcessing, _isOrdered) = (true, true);
            ShowOffer();
            Input.MedKitPurchaseInput(InventorySlotType.FirstMedKit);
        }
        else
        {
            _tooltip.Setup(PurchaseTooltipState.TapConfirm, _shop.GetNextMedKitPrice());
            _confirmation = StartRoutine(EndConfirmation());
        }
    }

    /// <summary>Finds the shop of the match. Local matches have none.</summary>
    private void FindShop()
    {
        LeaveShop();
        if (MainPlayer is { IsLocal: true } && Core.Exists() && !Core.RefereeHolder.MatchType.IsLocalMatch()
            && MainPlayer.Behaviour!.GetComponent<ConsumablesPurchaseController>() is { } shop && shop.HasConsumablesConfig() && shop.IsMedKitPurchaseEnabled())
        {
            _shop = shop;
            shop.OnProcessingEndWithSuccess += EndPurchase;
            Focus(SecondsOfFirstFocus);
        }

        ShowOffer();
    }

    private void LeaveShop()
    {
        if (_shop.Exists())
            _shop.OnProcessingEndWithSuccess -= EndPurchase;

        _shop = null;
    }

    private void EndPurchase(string consumableKey, int price, bool isSold)
    {
        _isProcessing = false;
        if (!isSold)
        {
            (_isOrdered, _usesOnArrival) = (false, false);
            Tell("purchase_error");
        }

        ShowOffer();
    }

    private void OnAddOrUseMedKit(SkillProfile? added, SkillProfile? used)
    {
        if (added == null)
        {
            // The med-kit was used, possibly automatically to save the player's life.
            (_isOrdered, _usesOnArrival) = (false, false);
            _hasteEnds = Runtime.Current.Time.Now + SecondsOfHaste;
            Focus(SecondsOfFocus);
        }
        else if ((_usesOnArrival || Runtime.Current.Time.Now < _hopeEnds) && Inventory is var inventory && inventory.Exists())
        {
            Tap(inventory);
        }

        ShowOffer();
    }

    /// <summary>Shows the price while the player has no med-kit. Once the player cannot afford it, the offer does not return.</summary>
    private void ShowOffer()
    {
        _confirmation?.Stop();
        var isWanted = _shop.Exists() && !HasMedKit && !_isProcessing && !_isSoldOut;
        if (isWanted && !IsAllowed)
        {
            _isSoldOut = true;
            _tooltip.PlaySoldOutAnim(_shop!.GetNextMedKitPrice());
        }
        else
        {
            _tooltip.Setup(isWanted ? PurchaseTooltipState.PriceTag : PurchaseTooltipState.Hidden, _shop.Exists() ? _shop.GetNextMedKitPrice() : 0);
        }
    }

    private IEnumerator<Wait> EndConfirmation()
    {
        yield return Engine.Wait.Seconds(SecondsToConfirm);
        ShowOffer();
    }

    private void Focus(float seconds) => _focusEnds = Runtime.Current.Time.Now + seconds;
}
