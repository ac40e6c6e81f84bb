namespace Game.Match.Input;

/// <summary>The kind of an input, which stands before it on the wire.</summary>
public enum InputType : byte
{
    None = 0,
    Move = 3,
}
