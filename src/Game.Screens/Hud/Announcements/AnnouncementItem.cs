using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>A line of news. A smaller number means a higher priority.</summary>
/// <param name="Duration">How long it is shown, in seconds.</param>
public readonly record struct AnnouncementItem(int Priority, float Duration, IReadOnlyList<AnnouncementChunk> Chunks);

/// <summary>A piece of an announcement.</summary>
public abstract record AnnouncementChunk;

public sealed record TextChunk(string Text) : AnnouncementChunk;

/// <param name="Top">A second picture on top of the first.</param>
public sealed record ImageChunk(Sprite? Picture, Sprite? Top = null) : AnnouncementChunk;

/// <summary>The relation of a player in the news to the player of this program.</summary>
public enum PlayerMatchStatus
{
    Generic,
    Teammate,
    Enemy,
    Yourself,
}
