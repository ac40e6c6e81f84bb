using Game.Match.Drops;

namespace Game.Match.Tutorials;

/// <summary>Explains a droppable in its title: how long to stand on it, or why the player cannot take it.</summary>
public sealed partial class GroundLesson : MatchLesson
{
    [Dependency] private static partial DroppableTitles Titles { get; }

    public override LessonPlace Place => LessonPlace.Ground;

    public override string Message => Titles.Explaining is var thing && thing.Exists() ? thing.News! : "";

    public override bool IsLasting => true;

    public override bool IsReadyToShow => Titles.Explaining.Exists();

    public override bool IsStillTrue => IsReadyToShow;
}
