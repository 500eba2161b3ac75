using static SDL.SDL3;

namespace Parlour.Tests.Engine;

public class HostTests
{
    [Fact]
    public void A_window_ends_once_though_both_its_run_and_its_maker_end_it()
    {
        SDL_SetHint("SDL_VIDEO_DRIVER", "dummy");
        SDL_SetHint("SDL_AUDIO_DRIVER", "dummy");
        using var host = new WindowHost("test");
        using var app = new App(host, new Store());
        Assert.IsNotType<SilentSpeaker>(host.Speaker);
    }
}
