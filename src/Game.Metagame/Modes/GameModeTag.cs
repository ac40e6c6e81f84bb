namespace Game.Metagame.Modes;

/// <summary>The label of a slot in the play menu.</summary>
public enum GameModeTag
{
    Hot = 0,
    Recommended = 1,
    LastChance = 2,
    New = 3,
}
