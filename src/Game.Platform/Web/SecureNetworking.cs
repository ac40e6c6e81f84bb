using System.Collections.Specialized;
using System.Text;

namespace Game.Platform.Web;

/// <summary>Sends single requests to the publisher's JSON services.</summary>
public static partial class SecureNetworking
{
    private const string JsonType = "application/json; charset=UTF-8";
    private const int TimeoutSeconds = 30;

    /// <summary>Sends a GET request. The callback gets none if no response came.</summary>
    public static void Get(
        string url, string path, string login, string password, Action<Response?>? callback,
        NameValueCollection? queryParameters = null, NameValueCollection? headers = null) =>
        Send(HttpMethod.Get, url, path, login, password, null, callback, queryParameters, headers);

    /// <summary>Sends a POST request. The callback gets none if no response came.</summary>
    public static void Post(
        string url, string path, string login, string password, byte[]? data, Action<Response?>? callback,
        NameValueCollection? queryParameters = null, NameValueCollection? headers = null) =>
        Send(HttpMethod.Post, url, path, login, password, data, callback, queryParameters, headers);

    /// <summary>Builds an address. Names and values of the query are escaped, empty values omitted.</summary>
    public static string BuildAddress(string url, string path, NameValueCollection? queryParameters)
    {
        var address = new StringBuilder(url);
        if (!url.EndsWith('/'))
            address.Append('/');

        address.Append(path.StartsWith('/') ? path.Trim('/') : path);
        if (queryParameters != null)
            address.Append('?').AppendJoin('&', Pairs(queryParameters).Select(static pair => $"{Uri.EscapeDataString(pair.Name)}={Uri.EscapeDataString(pair.Value)}"));

        return address.ToString();
    }

    /// <summary>Whether the connection is encrypted or stays on this computer. Passwords are sent over no other.</summary>
    public static bool IsPrivate(string address) => Uri.TryCreate(address, UriKind.Absolute, out var uri) && IsPrivate(uri);

    /// <inheritdoc cref="IsPrivate(string)"/>
    public static bool IsPrivate(Uri address) => address.Scheme == Uri.UriSchemeHttps || address is { Scheme: "http", IsLoopback: true };

    private static void Send(
        HttpMethod method, string url, string path, string login, string password, byte[]? data, Action<Response?>? callback,
        NameValueCollection? queryParameters, NameValueCollection? headers)
    {
        var address = BuildAddress(url, path, queryParameters);
        var request = new WebRequest(method, address, data is { Length: > 0 } ? data : null, JsonType) { TimeoutSeconds = TimeoutSeconds };
        if (login.Length > 0 && password.Length > 0 && IsPrivate(address))
            request.WithHeader("Authorization", "Basic " + Convert.ToBase64String(Encoding.UTF8.GetBytes($"{login}:{password}")));

        foreach (var (name, value) in Pairs(headers ?? []))
            request.WithHeader(name, value);

        if (callback != null)
            request.Then(ended => callback(ended.Status > 0 ? new Response(ended.Status, ended.Body) : null));

        request.Send();
    }

    private static IEnumerable<(string Name, string Value)> Pairs(NameValueCollection collection) =>
        from name in collection.AllKeys
        from value in collection.GetValues(name) ?? []
        where !string.IsNullOrEmpty(value)
        select (name, value);
}
