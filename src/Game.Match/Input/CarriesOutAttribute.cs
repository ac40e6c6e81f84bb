namespace Game.Match.Input;

/// <summary>Names the kind of input that a system carries out, for kinds that do not depend on the player's skills.</summary>
public sealed class CarriesOutAttribute(InputType type) : ClassAttribute<GameInputSystem, InputType>(type);
