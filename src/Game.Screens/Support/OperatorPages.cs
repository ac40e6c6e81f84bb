using Game.Metagame.Connection;
using Game.Screens.Bans;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Support;

/// <summary>The web pages for players that the operator of their server has, or else the game itself; empty where there is none.</summary>
public sealed partial class OperatorPages
{
    private const int LongestWaitSeconds = 3;
    private const int MostBytes = 1 << 16;

    private static readonly JsonParser Parser = new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));

    [Dependency] private partial EnvironmentData Servers { get; }
    [Dependency] private partial BanLinks Own { get; }

    /// <summary>The operator's own.</summary>
    public SupportPages Pages { private get; set; } = new();

    /// <inheritdoc cref="BanLinks.FairPlay"/>
    public string FairPlay => Choose(Pages.Conduct, Own.FairPlay);

    /// <inheritdoc cref="BanLinks.Cheating"/>
    public string Cheating => Choose(Pages.Cheating, Own.Cheating);

    /// <inheritdoc cref="BanLinks.Appeals"/>
    public string Appeals => Choose(Pages.Appeals, Own.Appeals);

    /// <inheritdoc cref="BanLinks.Hotline"/>
    public string Hotline => Own.Hotline;

    /// <summary>Where players read whether the server is all right.</summary>
    public string Status => Pages.Status;

    /// <summary>Asks the server, which also tells players whom it does not let in. Without an answer, what it said before holds.</summary>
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
