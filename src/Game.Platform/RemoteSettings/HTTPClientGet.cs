using System.Collections.Specialized;

namespace Game.Platform.RemoteSettings;

/// <summary>Requests a document from a service. The callback receives whether that succeeded, and the text.</summary>
public delegate void HTTPClientGet(string url, string path, string login, string password, Action<bool, string> callback, NameValueCollection query);
