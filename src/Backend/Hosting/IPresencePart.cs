namespace Backend.Hosting;

/// <summary>What a feature does when a player comes, goes, enters a match or returns from one. Like a handler, it is made from the <see cref="Visit"/>; a handler may be one.</summary>
internal interface IPresencePart
{
    void Move()
    {
    }

    /// <summary>Tells those who see the player in their lists how he is now; also when he has just another team.</summary>
    void Show()
    {
    }
}
