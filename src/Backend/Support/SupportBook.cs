using Backend.Hosting;
using Backend.Storage;
using Backend.Web;
using Game.Account.Configuration;
using Protos;

namespace Backend.Support;

/// <summary>Reads the addresses of the operator's support pages.</summary>
internal sealed class SupportBook(World world)
{
    public const string File = "support.json";

    private readonly EditedPlans _plans = world.Get<EditedPlans>();
    private EditedJson? _json;

    /// <summary>The last valid addresses.</summary>
    private SupportPages _pages = new();

    /// <summary>Finds addresses that are no web pages. Clients open nothing else.</summary>
    public static IEnumerable<EditedMistake> Check(SupportPages pages) =>
        from field in SupportPages.Descriptor.Fields.InFieldNumberOrder()
        let address = (string)field.Accessor.GetValue(pages)
        where address.Length > 0 && !(Uri.TryCreate(address, UriKind.Absolute, out var page) && (page.Scheme == Uri.UriSchemeHttps || page.Scheme == Uri.UriSchemeHttp))
        select new EditedMistake(field.FieldNumber, $"\"{address}\" is no address of a web page, such as https://example.org/{field.Name}.");

    /// <remarks>If the edited file is invalid, the last valid addresses are returned.</remarks>
    public SupportPages Read()
    {
        var json = _plans.Read(File);
        if (json != _json && json is not { Content: null })
            _pages = json == null ? new SupportPages() : (SupportPages)json.ToMessage();

        _json = json;
        return _pages;
    }
}

/// <summary>Serves these addresses to clients, also before the login, so that banned players get them too.</summary>
internal sealed class SupportPage(Transaction transaction) : IHttpHandler
{
    [HttpRoute("GET", "/support")]
    public async Task<HttpAnswer> Tell(HttpCall call) => HttpAnswer.Of(transaction.Shared<SupportBook>().Read());
}
