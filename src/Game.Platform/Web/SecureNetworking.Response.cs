/*
 * Holds the status and body of an answered request, and decodes the text on demand.
 */
using System.Text;

namespace Game.Platform.Web;

public static partial class SecureNetworking
{
    /// <summary>The response to a request.</summary>
    public sealed class Response(int statusCode, byte[] data)
    {
        private const int NotModified = 304;

        public int StatusCode => statusCode;
        public byte[] Data => data;
        public bool IsSuccess => statusCode is >= 200 and <= 299 or NotModified;
        /// <summary>
        /// Decoded on first use and then kept, so later reads return the same string.
        /// </summary>
        public string DataAsText => field ??= Encoding.UTF8.GetString(data);
    }
}
