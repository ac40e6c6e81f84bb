using Backend.Tests.Web;

namespace Backend.Tests.Popups;

public sealed class PopupServiceTests : WebTest
{
    private const string Picture = """{"key":"sun.png","url":"/files/popups/summer/sun.png","templateKey":"sun.png"}""";

    [Theory]
    [InlineData("ids=summer&language=zh-CN", "{\"id\":\"summer\",\"html\":\"url(sun.png) sea.png\",\"images\":[" + Picture + "]}")]
    [InlineData("ids=lost&ids=news&ids=summer&language=en&playerId=1", "{\"id\":\"news\",\"html\":\"News\",\"images\":[]},{\"id\":\"summer\",\"html\":\"Summer\",\"images\":[]}")]
    [InlineData("ids=odd&language=en", """{"id":"odd","html":"\u003Cimg src=\u0022sun.JPEG\u0022\u003E url(picture-1.png) src=\u0027picture-1.png\u0027 url(\u0027picture-2.png\u0027), \u003Csource src=\u0022film.mp4\u0022/\u003E","images":[{"key":"sun.JPEG","url":"/files/popups/odd/sun.JPEG","templateKey":"sun.JPEG"},{"key":"picture-1.png","url":"/files/popups/odd/sea%20%281%29.png","templateKey":"picture-1.png"},{"key":"picture-2.png","url":"/files/popups/odd/land/sun.png","templateKey":"picture-2.png"},{"key":"film.mp4","url":"/files/popups/odd/film.mp4","templateKey":"film.mp4"}]}""")]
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
        "popups/odd/en.html" => """<img src="sun.JPEG"> url(sea (1).png) src='sea%20(1).png' url('land/sun.png'), <source src="film.mp4"/>"""u8.ToArray(),
        "popups/odd/sun.JPEG" or "popups/odd/sea (1).png" or "popups/odd/land/sun.png" or "popups/odd/film.mp4" => [1],
        "popups/news/en.html" => "News"u8.ToArray(),
        _ => null,
    };
}
