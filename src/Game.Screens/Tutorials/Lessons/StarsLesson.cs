/*
 * Takes its text from the announcement on screen, and holds only while that line is active and has
 * the priority PriorityOfPlayersLeft.
 */
using Game.Match.Tutorials;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Explains stars, in the announcement that the player has won one. <see cref="GameplayNews"/> starts it.</summary>
public sealed partial class StarsLesson : HudLesson
{
    private AnnouncementsView _news = null!;

    public override LessonPlace Place => LessonPlace.News;

    public override string Subject => "Stars";

    /// <summary>
    /// Keeps the polling in MatchLessons from choosing it; Begin starts it without asking this.
    /// </summary>
    public override bool IsReadyToShow => false;

    /// <summary>
    /// Checking IsStillTrue first guards against a missing announcement.
    /// </summary>
    public override string Message => IsStillTrue ? string.Concat(_news.CurrentAnnouncement!.Chunks.OfType<TextChunk>().Select(static chunk => chunk.Text)) : "";

    public override bool IsStillTrue => _news.CurrentAnnouncement is var line && line.Exists() && line.IsActive() && line.Item.Priority == GameplayNews.PriorityOfPlayersLeft;

    public override void Watch(GameplayView view) => _news = view.Announcements;
}
