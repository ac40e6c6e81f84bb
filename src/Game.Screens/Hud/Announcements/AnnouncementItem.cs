using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>One line of news: the smaller its priority, the more important it is.</summary>
/// <param name="Duration">Seconds for which it can be read.</param>
public readonly record struct AnnouncementItem(int Priority, float Duration, IReadOnlyList<AnnouncementChunk> Chunks);

/// <summary>A piece of an announcement.</summary>
public abstract record AnnouncementChunk;

public sealed record TextChunk(string Text) : AnnouncementChunk;

/// <param name="Top">Lies over the picture.</param>
public sealed record ImageChunk(Sprite? Picture, Sprite? Top = null) : AnnouncementChunk;

/// <summary>Who is meant, seen from the player.</summary>
public enum PlayerMatchStatus
{
    Generic,
    Teammate,
    Enemy,
    Yourself,
}
