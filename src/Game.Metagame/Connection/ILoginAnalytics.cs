namespace Game.Metagame.Connection;

/// <summary>Takes in how players come to their accounts.</summary>
public interface ILoginAnalytics
{
    /// <summary>A server has taken over a player who had begun without one.</summary>
    void PlayerReceivePublicId(string publicId)
    {
    }

    void MetagameFailedToConnect()
    {
    }
}
