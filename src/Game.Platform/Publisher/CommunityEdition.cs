namespace Game.Platform.Publisher;

/// <summary>The game as its makers give it away: players are guests, and look for each other.</summary>
public sealed class CommunityEdition : CorvixNull
{
    public override string SdkChannel => CorvixClient.DuokuChannel;
}
