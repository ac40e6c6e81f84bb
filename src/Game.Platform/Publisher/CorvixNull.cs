using Game.Account.Connection;
using Game.Platform.Preferences;

namespace Game.Platform.Publisher;

/// <summary>Lets everybody in as a guest, whom this machine recognises and nobody asks for anything.</summary>
[Service<ICorvixWrapper>(IsDefault = true)]
public sealed partial class CorvixNull : ICorvixWrapper
{
    private const string IdKey = "guest/id";
    private const string TokenKey = "guest/token";
    private const int IdLength = 12;

    [Dependency] private partial ProtectedPreferences Store { get; }

    public string SdkChannel => PlayerPreferences.CustomSDKChannel;
    public string SubSdkChannel => PlayerPreferences.CustomSubSDKChannel;
    public int SupportChannel => PlayerPreferences.SupportChannelId;

    public bool HasAccounts => false;

    public Task Init() => Task.CompletedTask;

    public Task<CorvixLoginResult> Login()
    {
        var name = PlayerPreferences.CustomLoginUsername;
        var id = name.Length > 0 ? name : Keep(IdKey, static () => $"guest-{LoginToken.Create()[..IdLength].ToLowerInvariant()}");
        return Task.FromResult(new CorvixLoginResult(id, Keep($"{TokenKey}/{id}", LoginToken.Create), StatusCode.LoginSuccess));
    }

    public Task SwitchAccount() => Task.CompletedTask;

    public void SubmitRoleInfo(CorvixRoleInfo role)
    {
    }

    private string Keep(string key, Func<string> make)
    {
        if (Store.GetString(key) is { Length: > 0 } known)
            return known;

        var made = make();
        Store.SetString(key, made);
        return made;
    }
}
