using Backend.Hosting;
using Backend.Storage;
using Backend.Web;
using Game.Account.Configuration;
using Protos;

namespace Backend.Support;

/// <summary>The web pages that the operator has for his players, as he has written their addresses.</summary>
internal sealed class SupportBook(World world)
{
    public const string File = "support.json";

    private readonly EditedPlans _plans = world.Get<EditedPlans>();
    private EditedJson? _json;

    /// <summary>What <see cref="Read"/> has found last.</summary>
    private SupportPages _pages = new();

    /// <summary>Players' programs open nothing but web pages.</summary>
    public static IEnumerable<EditedMistake> Check(SupportPages pages) =>
        from field in SupportPages.Descriptor.Fields.InFieldNumberOrder()
        let address = (string)field.Accessor.GetValue(pages)
        where address.Length > 0 && !(Uri.TryCreate(address, UriKind.Absolute, out var page) && (page.Scheme == Uri.UriSchemeHttps || page.Scheme == Uri.UriSchemeHttp))
        select new EditedMistake(field.FieldNumber, $"\"{address}\" is no address of a web page, such as https://example.org/{field.Name}.");

    /// <remarks>While the file makes no sense, the last addresses that did hold.</remarks>
    public SupportPages Read()
    {
        var json = _plans.Read(File);
        if (json != _json && json is not { Content: null })
            _pages = json == null ? new SupportPages() : (SupportPages)json.ToMessage();

        _json = json;
        return _pages;
    }
}

/// <summary>Tells players' programs of these pages, also those of players who are not let in.</summary>
internal sealed class SupportPage(Transaction transaction) : IHttpHandler
{
    [HttpRoute("GET", "/support")]
    public async Task<HttpAnswer> Tell(HttpCall call) => HttpAnswer.Of(transaction.Shared<SupportBook>().Read());
}
