using Game.Metagame.Connection;
using Game.Screens.Bans;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Support;

/// <summary>The web pages for players. Those of the server's operator come before the game's own. An address is empty if there is no page.</summary>
public sealed partial class OperatorPages
{
    private const int LongestWaitSeconds = 3;
    private const int MostBytes = 1 << 16;

    private static readonly JsonParser Parser = new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));

    [Dependency] private partial EnvironmentData Servers { get; }
    [Dependency] private partial BanLinks Own { get; }

    private readonly Observable<SupportPages> _pages = new(new SupportPages());

    /// <summary>The pages of the server's operator.</summary>
    public SupportPages Pages
    {
        private get => _pages.Value;
        set => _pages.Value = value;
    }

    /// <inheritdoc cref="BanLinks.FairPlay"/>
    public string FairPlay => Choose(Pages.Conduct, Own.FairPlay);

    /// <inheritdoc cref="BanLinks.Cheating"/>
    public string Cheating => Choose(Pages.Cheating, Own.Cheating);

    /// <inheritdoc cref="BanLinks.Appeals"/>
    public string Appeals => Choose(Pages.Appeals, Own.Appeals);

    /// <inheritdoc cref="BanLinks.Hotline"/>
    public string Hotline => Own.Hotline;

    /// <summary>The page with the state of the servers.</summary>
    public string Status => Pages.Status;

    /// <summary>Loads the operator's pages, also for players who are not logged in. Without an answer the last ones are kept.</summary>
    public async Task Load()
    {
        if (Servers.WebUrl.Length == 0)
            return;

        var answer = await new WebRequest(HttpMethod.Get, $"{Servers.WebUrl}/support") { TimeoutSeconds = LongestWaitSeconds, MostBytes = MostBytes }.Send();
        if (answer.Result != WebResult.Success)
            return;

        try
        {
            Pages = Parser.Parse<SupportPages>(answer.Text);
        }
        catch (Exception exception) when (exception is InvalidProtocolBufferException or InvalidJsonException)
        {
            Log.Warning($"The server's web pages make no sense: {exception.Message}");
        }
    }

    private static string Choose(string pages, string own) => pages.Length > 0 ? pages : own;
}
