namespace Game.Metagame.Modes;

/// <summary>What the play menu says of a slot.</summary>
public enum GameModeTag
{
    Hot = 0,
    Recommended = 1,
    LastChance = 2,
    New = 3,
}
