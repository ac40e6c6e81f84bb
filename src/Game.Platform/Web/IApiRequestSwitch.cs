namespace Game.Platform.Web;

/// <summary>A live-ops module that sends no requests during a match.</summary>
public interface IApiRequestSwitch
{
    void EnableApiRequests();
    void DisableApiRequests();
}
