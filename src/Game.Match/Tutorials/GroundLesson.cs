using Game.Match.Drops;

namespace Game.Match.Tutorials;

/// <summary>Lets a thing on the ground explain itself: how long to stay on it, or why the player does not get it.</summary>
public sealed partial class GroundLesson : MatchLesson
{
    [Dependency] private static partial DroppableTitles Titles { get; }

    public override LessonPlace Place => LessonPlace.Ground;

    public override string Message => Titles.Explaining is var thing && thing.Exists() ? thing.News! : "";

    public override bool IsLasting => true;

    public override bool IsReadyToShow => Titles.Explaining.Exists();

    public override bool IsStillTrue => IsReadyToShow;
}
