/*
 * Puts fixed sample values into the parts of a match's HUD, so that they can be looked at without
 * a running match. Start does all the work once, handing each part its numbers and looking up
 * pictures by name through Find. Nothing changes the values afterwards from here.
 */
using Engine;
using Engine.Ui;
using Game.Account.Characters;
using Game.Match.Skills;
using Game.Screens.Hud;

namespace Thicket.Views;

/// <summary>Fills the HUD of a match with sample numbers.</summary>
internal sealed partial class HudSheet : UiBehaviour
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    [Part] private GameplayItemPanel _items = null!;
    [Part] private WeaponStatsHeaderView _weapon = null!;
    [Part] private WeaponStatsView _damage = null!;
    [Part] private WeaponStatsView _cooldown = null!;
    [Part] private StarsAnimatedPanel _stars = null!;
    [Part] private StarsButtonContainer _fullStars = null!;
    [Part] private ConsumablesPurchaseTooltipView _price = null!;
    [Part] private ConsumablesPurchaseTooltipView _question = null!;
    [Part] private ScoreBarView _own = null!;
    [Part] private ScoreBarView _enemy = null!;
    [Part] private GameplayTimerView _timer = null!;
    [Part] private CharLevelAndNameView _animal = null!;
    [Part] private WinnerStatsView _guards = null!;

    protected override void Start()
    {
        _items.Items = new ItemsData(3, [new(Find("cluster_bomb"), MetagameRarityType.Epic, 7), new(Find("lunch_box"), MetagameRarityType.Common, 2)]);
        _weapon.Setup(Color.Parse("#ffb52e"), "Legendary", "Bow", 12);
        _damage.Setup(NetworkDataType.Damage, Find("spear"), 100, 45, 70, lessIsBetter: false, targetOnly: false);
        // The arguments stand in the same order as for the damage above, but lessIsBetter is
        // turned round, because a shorter cooldown is the better one: 4 against 6 here.
        _cooldown.Setup(NetworkDataType.Cooldown, Find("clock"), 10, 4, 6, lessIsBetter: true, targetOnly: false);
        _stars.Setup(3, startFilled: true, showEmptySlots: true);
        _fullStars.Setup(2, startFilled: true, isLocked: true);
        _price.Setup(PurchaseTooltipState.PriceTag, 30);
        // Same price as above in the other state, so that both looks of the tooltip can be
        // compared.
        _question.Setup(PurchaseTooltipState.TapConfirm, 30);
        // Each bar is initialized with 30 before its score is set, 18 for the own side and 11 for
        // the enemy.
        _own.Initialize(30);
        _own.UpdateScore(18);
        _enemy.Initialize(30);
        _enemy.UpdateScore(11);
        _timer.ResetTimer(65);
        _animal.Setup("7", "Lion");
        _guards.SetupGuardWon();
    }

    /// <summary>
    /// May give null, which the callers pass on to the parts unchecked.
    /// </summary>
    private static Sprite? Find(string name) => Assets.Load<Sprite>(name);
}
