namespace Engine.Input;

/// <summary>A key that went down, or repeats because it is held, with the keys that were held beside it.</summary>
public readonly record struct KeyPress(Key Key, bool Shift, bool Command);
