using System.Collections.Specialized;

namespace Game.Platform.RemoteSettings;

/// <summary>Asks a service for a document; the callback receives whether it came, and its text.</summary>
public delegate void HTTPClientGet(string url, string path, string login, string password, Action<bool, string> callback, NameValueCollection query);
