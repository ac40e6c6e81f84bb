namespace Game.Match.Animals;

/// <summary>Steps of the frog's special. Sent to renderers in the damage field.</summary>
public enum FrogSpecialState
{
    Start = 0,
    TongueHit = 1,
    Finish = 2,
    PullBack = 3,
}
