using System.Globalization;
using System.Text.Json;
using Game.Platform.Web;

namespace Game.LiveOps.Popups;

/// <summary>Asks a service for popups.</summary>
public interface IApiClient
{
    /// <summary>Tells services apart, which may have different popups of the same id.</summary>
    string Name { get; }

    /// <exception cref="ApiException">It did not give any.</exception>
    Task<IReadOnlyList<PopupJsonData>> GetPopupsById(IReadOnlyList<string> popupIds, string languageId);

    /// <summary>Fetches a picture or a film of a popup into a file, which appears once it is complete.</summary>
    /// <returns>What went wrong; none when it is there.</returns>
    Task<string?> DownloadImage(string url, string file);
}

/// <summary>Why the service gave no popups.</summary>
/// <param name="statusCode">That of its answer; 0 when none came.</param>
public sealed class ApiException(int statusCode, string message, Exception? cause = null) : Exception(message, cause)
{
    public int StatusCode => statusCode;
}

/// <summary>The popup service at an address.</summary>
public sealed class ApiClient(string apiUrl, string playerId, int gameId) : IApiClient
{
    private const int TimeoutSeconds = 10;
    private const int MostBytesOfAnswer = 1 << 20;
    private const int MostBytesOfImage = 1 << 22;
    private const int MostBytesOfFilm = 1 << 23;
    private const int SecondsForFilm = 30;

    private static readonly string[] Films = [".mp4", ".webm"];

    /// <summary>Names are those of the service, letter by letter.</summary>
    private static readonly JsonSerializerOptions Format = new() { PropertyNamingPolicy = JsonNamingPolicy.CamelCase };

    /// <summary>Its host: the port of the player's own server changes.</summary>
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

    /// <summary>An address of the service, or another one in full.</summary>
    private Uri? Find(string address) => Uri.TryCreate(apiUrl, UriKind.Absolute, out var service) && Uri.TryCreate(service, address, out var found) ? found : null;

    /// <summary>A popup from elsewhere has no business with the servers of the player's own machine.</summary>
    private bool MayHavePictures(Uri address) => SecureNetworking.IsPrivate(address) && (!address.IsLoopback || new Uri(apiUrl).IsLoopback);
}
