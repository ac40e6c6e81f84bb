using Engine.Input;

namespace Game.Match.Drops;

/// <summary>The key that exchanges a weapon for the one at the player's feet.</summary>
public static class ExchangeKey
{
    /// <summary>Returns the name of the key on the current input device; null for touch, where the player taps the arrows at the weapon.</summary>
    public static string? NameOn(InputState devices) => devices.IsTouchUsed ? null : devices.IsGamepadUsed ? devices.NameOf(GamepadButton.Down) : devices.NameOf(Key.E);
}
