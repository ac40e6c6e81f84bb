namespace Game.Match.Arena;

/// <summary>The stickers that a player in the lobby wants to show, one after the other.</summary>
public sealed partial class LandingSticker : Component
{
    /// <summary>Who sends more at once is not heard.</summary>
    private const int MostWaiting = 8;

    private readonly Queue<string> _typeQueue = [];

    public void AddSticker(string type)
    {
        if (_typeQueue.Count < MostWaiting)
            _typeQueue.Enqueue(type);
    }

    /// <summary>Takes the next one; with the last one the queue goes.</summary>
    public string? ConsumeSticker()
    {
        _typeQueue.TryDequeue(out var type);
        if (_typeQueue.Count == 0)
            this.Destroy();

        return type;
    }
}
