using Game.Account.Connection;
using Game.Platform.Preferences;

namespace Game.Platform.Publisher;

/// <summary>Lets everybody in as a guest, whom this machine recognises and nobody asks for anything.</summary>
[Service<ICorvixWrapper>(IsDefault = true)]
public partial class CorvixNull : ICorvixWrapper
{
    private const string IdKey = "guest/id";
    private const int IdLength = 12;

    [Dependency] private partial ProtectedPreferences Store { get; }

    public virtual string SdkChannel => PlayerPreferences.CustomSDKChannel;
    public string SubSdkChannel => PlayerPreferences.CustomSubSDKChannel;
    public int SupportChannel => PlayerPreferences.SupportChannelId;

    public bool HasAccounts => false;

    public Task Init() => Task.CompletedTask;

    /// <remarks>The token proves nothing: servers know guests by their accounts.</remarks>
    public Task<CorvixLoginResult> Login()
    {
        var name = PlayerPreferences.CustomLoginUsername;
        return Task.FromResult(new CorvixLoginResult(name.Length > 0 ? name : FindId(), LoginToken.Create(), StatusCode.LoginSuccess));
    }

    public Task SwitchAccount() => Task.CompletedTask;

    public void SubmitRoleInfo(CorvixRoleInfo role)
    {
    }

    private string FindId()
    {
        if (Store.GetString(IdKey) is { Length: > 0 } known)
            return known;

        var id = $"guest-{LoginToken.Create()[..IdLength].ToLowerInvariant()}";
        Store.SetString(IdKey, id);
        return id;
    }
}
