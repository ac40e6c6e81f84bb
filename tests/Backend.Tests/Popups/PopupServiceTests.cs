using Backend.Tests.Web;

namespace Backend.Tests.Popups;

public sealed class PopupServiceTests : WebTest
{
    private const string Picture = """{"key":"sun.png","url":"/files/popups/summer/sun.png","templateKey":"sun.png"}""";

    [Theory]
    [InlineData("ids=summer&language=zh-CN", "{\"id\":\"summer\",\"html\":\"url(sun.png) sea.png\",\"images\":[" + Picture + "]}")]
    [InlineData("ids=lost&ids=news&ids=summer&language=en&playerId=1", "{\"id\":\"news\",\"html\":\"News\",\"images\":[]},{\"id\":\"summer\",\"html\":\"Summer\",\"images\":[]}")]
    [InlineData("ids=news&language=..%2fsummer%2fen", "{\"id\":\"news\",\"html\":\"News\",\"images\":[]}")]
    [InlineData("ids=..%2finbox&language=en", "")]
    [InlineData("", "")]
    public async Task A_popup_comes_in_the_language_of_the_player_with_the_pictures_that_it_names(string query, string popups)
    {
        Assert.Equal($"{{\"popups\":[{popups}]}}", await Client.GetStringAsync($"/api/v1/games/1/popups?{query}"));
    }

    protected override byte[]? Find(string name) => name switch
    {
        "popups/summer/zh-CN.html" => "url(sun.png) sea.png"u8.ToArray(),
        "popups/summer/en.html" => "Summer"u8.ToArray(),
        "popups/summer/sun.png" => "sun"u8.ToArray(),
        "popups/news/en.html" => "News"u8.ToArray(),
        _ => null,
    };
}
