namespace Game.Metagame.Connection;

/// <summary>Takes in how the connection to the metagame server fares.</summary>
public interface IConnectionAnalytics
{
    void MetagameClientConnect()
    {
    }

    void MetagameClientReconnect()
    {
    }

    void MetagameClientDisconnect()
    {
    }

    void MetagameClientForceDisconnect()
    {
    }

    void MetagameClientNetworkStateChanged(string operation, string state, NetworkError? error)
    {
    }
}
