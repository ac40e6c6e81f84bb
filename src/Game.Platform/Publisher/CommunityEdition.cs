namespace Game.Platform.Publisher;

/// <summary>The free edition of the game: players are guests, and there is a community in which they find each other.</summary>
public sealed class CommunityEdition : CorvixNull
{
    public override string SdkChannel => CorvixClient.DuokuChannel;
}
