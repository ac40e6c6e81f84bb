namespace Game.Match.Animals;

/// <summary>What an oxpecker is busy with.</summary>
public enum BotPlayMode : byte
{
    Attack = 0,
    Support = 1,
    Idle = 2,
}
