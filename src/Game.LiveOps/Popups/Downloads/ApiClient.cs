using System.Globalization;
using System.Text.Json;
using Game.Platform.Web;

namespace Game.LiveOps.Popups;

/// <summary>Loads popups from a service.</summary>
public interface IApiClient
{
    /// <summary>The name of the service. Popups of different services may have the same id.</summary>
    string Name { get; }

    /// <exception cref="ApiException">The request failed.</exception>
    Task<IReadOnlyList<PopupJsonData>> GetPopupsById(IReadOnlyList<string> popupIds, string languageId);

    /// <summary>Downloads a picture or video of a popup. The file exists only after the download is complete.</summary>
    /// <returns>An error message; null after success.</returns>
    Task<string?> DownloadImage(string url, string file);
}

/// <summary>A request to the popup service has failed.</summary>
/// <param name="statusCode">The HTTP status; 0 if there was no answer.</param>
public sealed class ApiException(int statusCode, string message, Exception? cause = null) : Exception(message, cause)
{
    public int StatusCode => statusCode;
}

/// <summary>The HTTP client of the popup service.</summary>
public sealed class ApiClient(string apiUrl, string playerId, int gameId) : IApiClient
{
    private const int TimeoutSeconds = 10;
    private const int MostBytesOfAnswer = 1 << 20;
    private const int MostBytesOfImage = 1 << 22;
    private const int MostBytesOfFilm = 1 << 23;
    private const int SecondsForFilm = 30;

    private static readonly string[] Films = [".mp4", ".webm"];

    /// <summary>Case-sensitive, like the names of the service.</summary>
    private static readonly JsonSerializerOptions Format = new() { PropertyNamingPolicy = JsonNamingPolicy.CamelCase };

    /// <summary>The host name, without the port: the port of a server on the player's own machine changes.</summary>
    public string Name { get; } = Uri.TryCreate(apiUrl, UriKind.Absolute, out var address) ? address.Host : "";

    public async Task<IReadOnlyList<PopupJsonData>> GetPopupsById(IReadOnlyList<string> popupIds, string languageId)
    {
        var query = popupIds.Select(static id => ("ids", id)).Append(("language", languageId)).Append(("playerId", playerId))
            .Where(static pair => pair.Item2.Length > 0)
            .Select(static pair => $"{pair.Item1}={Uri.EscapeDataString(pair.Item2)}");
        var route = string.Create(CultureInfo.InvariantCulture, $"/api/v1/games/{gameId}/popups?{string.Join('&', query)}");
        if (Find(route) is not { } address)
            throw new ApiException(0, $"\"{apiUrl}\" is no address of a popup service");

        var request = new WebRequest(HttpMethod.Get, address.AbsoluteUri) { TimeoutSeconds = TimeoutSeconds, MostBytes = MostBytesOfAnswer, Allows = SecureNetworking.IsPrivate };
        var answer = await request.WithHeader("Accept", "application/json").Send();
        return answer.Result switch
        {
            WebResult.Success => Read(answer),
            WebResult.HttpError => throw new ApiException(answer.Status, $"response status code: {answer.Status}. Should retry"),
            _ => throw new ApiException(0, answer.Error ?? ""),
        };
    }

    public async Task<string?> DownloadImage(string url, string file)
    {
        if (Find(url) is not { } address)
            return $"\"{url}\" is no address";

        var (seconds, bytes) = Films.Contains(Path.GetExtension(file), StringComparer.OrdinalIgnoreCase) ? (SecondsForFilm, MostBytesOfFilm) : (TimeoutSeconds, MostBytesOfImage);
        var request = new WebRequest(HttpMethod.Get, address.AbsoluteUri) { TimeoutSeconds = seconds, MostBytes = bytes, TargetFile = file, Allows = MayHavePictures };
        var answer = await request.Send();
        return answer.Result switch
        {
            WebResult.Success => null,
            WebResult.HttpError => ((System.Net.HttpStatusCode)answer.Status).ToString(),
            _ => answer.Error,
        };
    }

    private static IReadOnlyList<PopupJsonData> Read(WebRequest answer)
    {
        try
        {
            return JsonSerializer.Deserialize<PopupsJsonData>(answer.Text, Format)?.Popups ?? [];
        }
        catch (JsonException exception)
        {
            throw new ApiException(answer.Status, "exception occurred when parsing and processing response data", exception);
        }
    }

    /// <summary>Resolves an address, which may be relative to the service's.</summary>
    private Uri? Find(string address) => Uri.TryCreate(apiUrl, UriKind.Absolute, out var service) && Uri.TryCreate(service, address, out var found) ? found : null;

    /// <summary>True if a picture may be loaded from this address. Popups from other machines may not access servers on the player's own.</summary>
    private bool MayHavePictures(Uri address) => SecureNetworking.IsPrivate(address) && (!address.IsLoopback || new Uri(apiUrl).IsLoopback);
}
