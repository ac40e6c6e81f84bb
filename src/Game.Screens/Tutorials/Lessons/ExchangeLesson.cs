using Engine.Input;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Tells a player what the small button at a weapon does, while he stands on another weapon that he has found.</summary>
public sealed partial class ExchangeLesson : ControlLesson
{
    [Dependency] private static partial InputState Devices { get; }

    /// <summary>So long after a weapon was replaced, the old one may still come to lie at the player's feet.</summary>
    private const float SecondsToFall = 1.5f;

    /// <summary>Nobody who runs across a weapon faster has time to read what he could do with it.</summary>
    private const float SecondsToStay = 0.3f;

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

    /// <summary>What the player could get for one of his weapons.</summary>
    private sealed class Offer(SkillSlotView weapon)
    {
        private SkillProfile? _skill;
        private double _replacedUntil;
        private double _since = double.PositiveInfinity;

        public SkillSlotView Weapon => weapon;

        /// <summary>The player has stayed on another weapon, and not just on the one that the present one has replaced.</summary>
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
