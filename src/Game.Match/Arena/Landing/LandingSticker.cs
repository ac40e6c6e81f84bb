namespace Game.Match.Arena;

/// <summary>Queue of the stickers that a player in the lobby wants to show.</summary>
public sealed partial class LandingSticker : Component
{
    /// <summary>Maximum length of the queue; further stickers are ignored.</summary>
    private const int MostWaiting = 8;

    private readonly Queue<string> _typeQueue = [];

    public void AddSticker(string type)
    {
        if (_typeQueue.Count < MostWaiting)
            _typeQueue.Enqueue(type);
    }

    /// <summary>Returns the next sticker, and removes the component with the last one.</summary>
    public string? ConsumeSticker()
    {
        _typeQueue.TryDequeue(out var type);
        if (_typeQueue.Count == 0)
            this.Destroy();

        return type;
    }
}
