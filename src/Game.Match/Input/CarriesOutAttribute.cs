namespace Game.Match.Input;

/// <summary>Says which kind of input an action is made for, where the player's skills make no difference.</summary>
public sealed class CarriesOutAttribute(InputType type) : ClassAttribute<GameInputSystem, InputType>(type);
