namespace Backend.Hosting;

/// <summary>What a feature does when a player comes, goes, enters a match or returns from one. Like a handler, it is made from the <see cref="Visit"/>; a handler may be one.</summary>
internal interface IPresencePart
{
    /// <summary>Tells those who see the player how he is now.</summary>
    void Show();
}
