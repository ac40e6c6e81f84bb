using Engine.Input;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Explains the small exchange button of a weapon, while the player stands on another weapon.</summary>
public sealed partial class ExchangeLesson : ControlLesson
{
    [Dependency] private static partial InputState Devices { get; }

    /// <summary>Seconds after an exchange during which the old weapon may still land at the player's feet. It must not start the lesson.</summary>
    private const float SecondsToFall = 1.5f;

    /// <summary>Seconds that the player has to stand on a weapon, so that the lesson does not flash up while running across it or fighting on it.</summary>
    private const float SecondsToStay = 1.5f;

    private Offer[] _offers = [];

    public override string Subject => "Exchange";

    public override string Message => ExchangeKey.NameOn(Devices) is { } key ? Localize("gameplay_message_exchange_key", key) : Localize(MessageKey);

    public override bool IsReadyToShow
    {
        get
        {
            Control = null;
            foreach (var offer in _offers)
            {
                if (offer.Look(Inventory))
                    Control = offer.Weapon;
            }

            return Control.Exists();
        }
    }

    public override bool IsStillTrue => Control is { IsExchangeOffered: true };

    public override void Watch(GameplayView view) => _offers = [.. view.GetComponentsInChildren<WeaponControl>(includeInactive: true).Select(static weapon => new Offer(weapon.GetComponent<SkillSlotView>()!))];

    /// <summary>Watches whether one of the player's weapons could be exchanged.</summary>
    private sealed class Offer(SkillSlotView weapon)
    {
        private SkillProfile? _skill;
        private double _replacedUntil;
        private double _since = double.PositiveInfinity;

        public SkillSlotView Weapon => weapon;

        /// <summary>Returns true once the player has stood long enough on another weapon than the one just dropped.</summary>
        public bool Look(GameInventoryController inventory)
        {
            var (now, before) = (Runtime.Current.Time.Now, _skill);
            _skill = inventory.GetSkillInSlot(weapon.Slot);
            if ((before != null && before != _skill) || (weapon.IsExchangeOffered && now < _replacedUntil))
                _replacedUntil = now + SecondsToFall;

            _since = weapon.IsExchangeOffered && now >= _replacedUntil ? Math.Min(_since, now) : double.PositiveInfinity;
            return now >= _since + SecondsToStay;
        }
    }
}
