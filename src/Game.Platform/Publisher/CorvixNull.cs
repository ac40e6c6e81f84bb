using Game.Account.Connection;
using Game.Platform.Preferences;

namespace Game.Platform.Publisher;

/// <summary>Logs every player in as a guest, without any questions. The device stores the guest's id.</summary>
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

    /// <remarks>The token proves nothing. Servers recognise guests by their accounts.</remarks>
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
