namespace Game.Match.Animals;

/// <summary>How far the frog's tongue has come; travels as the damage of what is shown.</summary>
public enum FrogSpecialState
{
    Start = 0,
    TongueHit = 1,
    Finish = 2,
    PullBack = 3,
}
