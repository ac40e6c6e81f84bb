using Backend.Hosting;
using Backend.Web;
using Game.Account.Connection;

namespace Backend.Tests.Web;

/// <summary>Base class of tests that call the server by HTTP from its own machine, with a folder of files that an operator edits.</summary>
[Trait("Starts", "servers")]
public abstract class WebTest : ServerTest
{
    private AccountListener? _listener;
    private HttpClient? _client;

    /// <summary>Files in this folder replace those that came with the server.</summary>
    protected DirectoryInfo Folder { get; } = Directory.CreateTempSubdirectory("web");

    /// <summary>Takes addresses relative to the server's.</summary>
    protected HttpClient Client => _client ??= new HttpClient { BaseAddress = new Uri($"http://127.0.0.1:{(_listener = AccountListener.OpenLocal(Task.FromResult(Server))).Port}") };

    public override async ValueTask DisposeAsync()
    {
        Close();
        await base.DisposeAsync();
        Folder.Delete(recursive: true);
    }

    /// <summary>Sends a request that only this player may send.</summary>
    /// <param name="body">The content in JSON.</param>
    protected async Task<HttpResponseMessage> Send(TestPlayer player, HttpMethod method, string address, string? body = null)
    {
        using var request = new HttpRequestMessage(method, address) { Content = body == null ? null : new StringContent(body) };
        request.Headers.TryAddWithoutValidation("Authorization", PlayerPass.Create(player.Welcome.Token, player.Id, PlayerPass.LiveOps));
        return await Client.SendAsync(request);
    }

    protected void Write(string name, string text) => System.IO.File.WriteAllText(Path.Combine(Folder.FullName, name), text);

    /// <summary>Ends the server. The next request starts it again.</summary>
    protected async Task Restart()
    {
        Close();
        await Stop();
    }

    /// <summary>Returns a file that came with the server; null if there is none.</summary>
    protected virtual byte[]? Find(string name) => null;

    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Files = new EditedFiles(Folder.FullName, Find) };

    private void Close()
    {
        _client?.Dispose();
        _listener?.Dispose();
        (_client, _listener) = (null, null);
    }
}
