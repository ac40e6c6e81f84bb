namespace Game.Match.Animals;

/// <summary>Present task of an oxpecker.</summary>
public enum BotPlayMode : byte
{
    Attack = 0,
    Support = 1,
    Idle = 2,
}
