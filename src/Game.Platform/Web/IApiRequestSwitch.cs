namespace Game.Platform.Web;

/// <summary>A live-ops module that keeps quiet on the network during a match.</summary>
public interface IApiRequestSwitch
{
    void EnableApiRequests();
    void DisableApiRequests();
}
