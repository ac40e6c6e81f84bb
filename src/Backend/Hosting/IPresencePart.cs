namespace Backend.Hosting;

/// <summary>A feature's reaction when a player connects, disconnects, enters a match or returns from one.
/// Like a handler, it is constructed from the <see cref="Visit"/>, and a handler may implement it.</summary>
internal interface IPresencePart
{
    void Move()
    {
    }

    /// <summary>Sends the player's status to everybody whose lists show the player. Also called when only the player's team has changed.</summary>
    void Show()
    {
    }
}
